-- The stages of the game, and what happens to the application meanwhile.
Game = {}

local Routine = require "Routine"

function Game.row(tableName, id)
  return Quellin.ConfigManager.getInstance():getMiniJson(tableName, true)[tostring(id)]
end

-- Versions are checked: show the login screen. Here the phone knows the player. Only Android has a host to ask.
function Game.ToLogin()
  trace("Game.ToLogin", (require "Release"))
  Routine.start(function()
    Routine.waitUntil(function() return Engine.Time end)  -- of the classes that appear only now, the last that we use
    if PlatformUtility.IsAndroid then SDKInterface.Instance:Login() else Login.chooseServer("r=vhkx") end
  end)
end

-- The player is in the world, whose first scene is still loading.
function Game.OnStart()
  trace("Game.OnStart")
  SettingData.playerLimitNum = 20
  LuaUtil.SettingMusic()
  Hud.show()
  if Story then Story.begin() end
end

function Game.leave()
  Game.over = true
  Hud.hide()
  GameManager.Instance:ExitScene()
  NetworkManager.Instance:Disconnect()
  if PlatformUtility.IsAndroid then SDKInterface.Instance:Exit() else Engine.Application.quit() end
end

function Game.OnDestroy() trace("Game.OnDestroy") end  -- the player has left the world, or the application ends

function Game.OnApplicationFocus(focused) trace("Game.OnApplicationFocus", focused) end
function Game.OnApplicationPause(paused) trace("Game.OnApplicationPause", paused) end

PanelManager = {}

function PanelManager.OnOrientationChange(orientation) trace("PanelManager.OnOrientationChange", orientation) end
