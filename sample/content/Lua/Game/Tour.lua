-- Plays the player in the sample run: types a name into one window, and tries all that is in another.
local Routine = require "Routine"

local function menu(name) LuaUtil.SendNotification("menuOpen", WinParam.New(name, 1, WinParam.ACTION_AUTO), false) end

function Tour()
  Routine.start(function()
    menu("GreetingWindow")
    Routine.wait(0.1)
    assert(Hand.tap("GreetingWindow/name"))
    Routine.wait(0.1)
    Hand.type("小明")
    Routine.wait(0.1)
    assert(Hand.tap("GreetingWindow/ok"))
    Routine.wait(0.1)
    menu("PackWindow")
    for _, part in ipairs({"sort", "sound", "pets", "picture", "search", "more"}) do
      Routine.wait(0.2)
      assert(Hand.tap("PackWindow/" .. part))
    end
    Routine.wait(0.2)
    menu("PackWindow")
  end)
end
