-- Where the player is. Here everybody makes a trip from the meadow to the quarry and back.
local Routine = require "Routine"

local Map = Quellin.WorldMapUtil
local trip = {1002, 1001}

local function goTo(sceneId)
  local role = PlayerData.getInstance().data
  local place = Map.getRelivePos(sceneId)
  role.sceneId, role.px, role.py = sceneId, place.x, place.y
  LuaUtil.SceneChange(sceneId, true)
end
Listen("sSceneChange", goTo)  -- the player has walked into an exit

Listen("GAME_EnterMap", function(sceneId)
  local things = 0
  for _ in pairs(ThingUtil.things) do things = things + 1 end
  print(("You are in the scene %s, with %d objects"):format(sceneId, things))

  local next = table.remove(trip, 1)
  if not next then return end
  Routine.start(function()
    Routine.wait(2)
    goTo(next)
  end)
end)
