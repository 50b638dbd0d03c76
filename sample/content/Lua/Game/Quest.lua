-- The one quest of the game: NPCs tell the player where to go, and its button leads there.
Quest = {}

local goal  -- a scene and a point in it, perhaps with an NPC
local met = {}

function Quest.hasMet(npc) return met[npc] end

function Quest.talkTo(npc)
  local row = Game.row("robot", npc)
  met[npc] = true
  print(('%s: "%s"'):format(row.name, row.says))
  goal = row.goal
end

-- The client finds the way, also through exits.
function Quest.follow()
  if not goal then return end
  if goal.item and Bag.count(goal.item) >= goal.count then goal = goal.next end
  print("You set off for " .. goal.name)
  local route = AutoRouteVO.New()
  route.sceneId, route.absolute, route.thingId = goal.scene, {x = goal.posX, y = goal.posY}, goal.npc or 0
  route.action = goal.npc and Quellin.RolePlayer.NPC_TALK or Quellin.RolePlayer.SCENE
  Quellin.WorldMapUtil.endPoint = goal.scene ~= Scenes.current and route or nil
  Quellin.WorldMapUtil.moveTo(route)
end
