-- Plays the player in the sample run: opens a window, types a name and taps the button.
local Routine = require "Routine"
local Hand = Engine.Hand

function Tour()
  Routine.start(function()
    GOpenLuaWindow(WinParam.New("GreetingWindow"))
    Routine.wait(0.1)
    Hand.tap("GreetingWindow/name")
    Routine.wait(0.1)
    Hand.type("小明")
    Routine.wait(0.1)
    Hand.tap("GreetingWindow/ok")
  end)
end
