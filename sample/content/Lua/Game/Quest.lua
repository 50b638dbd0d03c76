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

local route

local function setOff()
  if not LuaUtil.CanMove() then return LuaLooper.Instance:callLater(setOff, 0.1) end
  Quellin.WorldMapUtil.endPoint = route.sceneId ~= Scenes.current and route or nil
  Quellin.WorldMapUtil.moveTo(route)
end

-- The client finds the way, also through exits.
function Quest.follow()
  if not goal then return end
  if goal.item and Bag.count(goal.item) >= goal.count then goal = goal.next end
  print("You set off for " .. goal.name)
  route = AutoRouteVO.New()
  route.sceneId, route.absolute, route.thingId = goal.scene, {x = goal.posX, y = goal.posY}, goal.npc or 0
  route.action = goal.npc and Quellin.RolePlayer.NPC_TALK or Quellin.RolePlayer.SCENE
  -- Auto-battle would lead the player back to its targets, and the answer to its last blow would end the walk.
  local answered = Quellin.GlobalVar.hooking and 0.5 or 0
  HookControl.Instance:Pause()
  LuaLooper.Instance:callLater(setOff, answered)
end
