-- The own player: who it is, where it has arrived, and its horse.
Player = {}

Kind = {otherPlayer = 1, monster = 2, npc = 3, drop = 5, ownPlayer = 10}  -- of scene objects

-- Makes a role of the gateway's list the own one.
function Player.become(listed, sceneId)
  local role = RoleData.New()
  role.kind, role.sceneId = Kind.ownPlayer, sceneId
  role.roleId, role.nickname, role.lvl = listed.role_id, listed.name, listed.level
  role.gender, role.career = listed.sex, listed.career
  role.hp, role.maxHp, role.spd = 100, 100, 1.4
  local place = Quellin.WorldMapUtil.getRelivePos(sceneId)
  role.px, role.py = place.x, place.y
  PlayerData.getInstance().data = role
  return role
end

function Player.role() return PlayerData.getInstance().data end
function Player.actor() return Quellin.GlobalVar.player end  -- none until the first scene has loaded

function Player.buyGold(gold, price) SDKInterface.Instance:Pay(gold, price) end

function Player.mountOrDismount() Network.send(11400405, {mount_type = Player.actor().isRideOnMount and 0 or 1}) end

PlayerModel = {}

function PlayerModel.OnReachTarget(_, moveType, route)
  if moveType == Quellin.RolePlayer.NPC_TALK then Quest.talkTo(route.thingId) end
end
