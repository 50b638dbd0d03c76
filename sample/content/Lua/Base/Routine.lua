-- Work over several frames: it ends when its function returns, fails or is stopped.
--
--   local Routine = require "Routine"
--   Routine.start(function()
--     Routine.wait(3)   -- seconds of game time; none: until the next frame
--     …
--   end)
local Routine = {wait = coroutine.yield, stop = coroutine.close}

local function go(routine, ...)
  if coroutine.status(routine) == "dead" then return end
  local fine, seconds = coroutine.resume(routine, ...)
  if not fine then error(debug.traceback(routine, tostring(seconds)), 0) end
  if coroutine.status(routine) == "dead" then return end
  LuaLooper.Instance:callLater(function() go(routine) end, seconds or 0)
end

function Routine.start(work, ...)
  local routine = coroutine.create(work)
  go(routine, ...)
  return routine
end

return Routine
