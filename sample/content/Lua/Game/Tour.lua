-- Plays a player who opens a window, tries all that is in it and closes it again.
local Routine = require "Routine"

function Tour()
  local function menu(name) LuaUtil.SendNotification("menuOpen", WinParam.New(name, 1, WinParam.ACTION_AUTO), false) end
  Routine.start(function()
    menu("PackWindow")
    Routine.wait(0.2)
    for _, part in ipairs({"sort", "sound", "pets", "picture", "search", "more"}) do
      Engine.Hand.tap("MainUIRoot/window/WindowPanel/PackWindow/" .. part)
      Routine.wait(0.2)
    end
    menu("PackWindow")
  end)
end
