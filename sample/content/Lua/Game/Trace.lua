-- Shows in the log what the client asks of the scripts: one line for each call, like "Game.OnApplicationFocus(false)".
function trace(name, ...)
  local arguments = {}
  for i = 1, select("#", ...) do arguments[i] = tostring((select(i, ...))) end
  print(name .. "(" .. table.concat(arguments, ", ") .. ")")
end
