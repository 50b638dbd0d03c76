-- Who the player is, and what the client asks about them.
Player = {}

local ownPlayer = 10  -- the kind of scene object

-- Makes a role of the gateway's list the own one.
function Player.become(listed, sceneId)
  local role = RoleData.New()
  role.kind, role.sceneId = ownPlayer, sceneId
  role.roleId, role.nickname, role.lvl = listed.role_id, listed.name, listed.level
  role.gender, role.career = listed.sex, listed.career
  local place = Quellin.WorldMapUtil.getRelivePos(sceneId)
  role.px, role.py, role.spd = place.x, place.y, 1
  PlayerData.getInstance().data = role
  return role
end

function Player.buyGold(gold, price) SDKInterface.Instance:Pay(gold, price) end

PackData = {}

function PackData.GetLeftCountById(item)  -- how many more of them fit into the bag
  trace("PackData.GetLeftCountById", item)
  return 10
end

MapManager = {}

function MapManager.IsCrossServer()
  trace("MapManager.IsCrossServer")
  return false
end
