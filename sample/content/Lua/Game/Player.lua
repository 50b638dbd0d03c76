-- What the client asks about the player.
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
