-- Plays the player among the windows: types a name into one, and tries all that is in another. Runs in a routine.
local Routine = require "Routine"

local function act(deed, ...)
  assert(deed(...) ~= false, "out of a finger's reach")
  Routine.waitFrames(4)  -- in which it arrives, and a new window builds itself
end

local function menu(name) Notify("menuOpen", WinParam.New(name, 1, WinParam.ACTION_AUTO)) end

function Tour()
  act(menu, "GreetingWindow")
  act(Hand.tap, "GreetingWindow/name")
  act(Hand.type, "小明")
  act(Hand.tap, "GreetingWindow/ok")
  act(menu, "PackWindow")
  for _, part in ipairs({"sort", "sound", "pets", "picture", "search", "more"}) do act(Hand.tap, "PackWindow/" .. part) end
  act(menu, "PackWindow")
end
