-- The game's dungeon. The client sends the requests, and the server answers with a change of the scene.
Dungeon = {id = 20001, stars = nil}  -- of the last visit, once it is won

function Dungeon.enterOrLeave()
  if Scenes.current == Dungeon.id then return Notify("sFubenExit") end
  Dungeon.stars = nil
  local piece, chapter = 1, 1
  Notify("sExchallengeFuben", {Dungeon.id, piece, chapter})
end

Network.on(80400906, function(result)
  Dungeon.stars = result.star_level
  print(("The dungeon is cleared, with %d stars"):format(result.star_level))
end)
