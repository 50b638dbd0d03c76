-- Where the player is, and what is around. The server decides on every change of the scene.
Scenes = {current = nil}  -- its id; none while one loads

Listen("sSceneChange", function(sceneId) Network.send(10400110, {scene_id = sceneId}) end)  -- has walked into an exit

Network.on(50400110, function(arrival)
  local role = Player.role()
  role.sceneId, role.px, role.py = arrival.scene_id, arrival.pixel_x, arrival.pixel_y
  LuaUtil.SceneChange(arrival.scene_id, true)
end)

Listen("GAME_LeaveMap", function() Scenes.current = nil end)
Listen("GAME_EnterMap", function(sceneId)
  Scenes.current = tonumber(sceneId)
  print("You are in the " .. Game.row("scene", sceneId).name)
end)

-- Of the scene objects that pass the test, the one nearest to the player.
function Scenes.nearest(test)
  local here, best, shortest = Player.actor().currentPoint, nil, math.huge
  for _, thing in pairs(ThingUtil.things()) do
    local there = thing.currentPoint
    local distance = (there.x - here.x) ^ 2 + (there.y - here.y) ^ 2
    if distance < shortest and test(thing) then best, shortest = thing, distance end
  end
  return best
end

MapManager = {}

function MapManager.IsCrossServer() return false end
