-- The stages of the game, and what happens to the application meanwhile.
Game = {}

local Routine = require "Routine"

-- Versions are checked: show the login screen. Here the phone knows the player. Only Android has a host to ask.
function Game.ToLogin()
  trace("Game.ToLogin", (require "Release"))
  if PlatformUtility.IsAndroid then SDKInterface.Instance:Login() else Login.chooseServer("r=vhkx") end
end

-- The player is in the world. Here everybody looks around for a moment and goes home.
function Game.OnStart()
  trace("Game.OnStart")
  LuaUtil.SettingMusic()
  Tour()
  Routine.start(function()
    Routine.wait(7)
    Game.over = true
    GameManager.Instance:ExitScene()
    NetworkManager.Instance:Disconnect()
    if PlatformUtility.IsAndroid then SDKInterface.Instance:Exit() else Engine.Application.quit() end
  end)
end

function Game.OnDestroy() trace("Game.OnDestroy") end        -- has left it, or the application ends

function Game.OnApplicationFocus(focused) trace("Game.OnApplicationFocus", focused) end
function Game.OnApplicationPause(paused) trace("Game.OnApplicationPause", paused) end

PanelManager = {}

function PanelManager.OnOrientationChange(orientation) trace("PanelManager.OnOrientationChange", orientation) end
