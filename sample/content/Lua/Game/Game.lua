-- The stages of the game, and what happens to the application meanwhile.
Game = {}

function Game.ToLogin()  -- versions are checked: show the login screen
  trace("Game.ToLogin", (require "Release"))
  Tour()
end
function Game.OnStart() trace("Game.OnStart") end            -- the player is in the world
function Game.OnDestroy() trace("Game.OnDestroy") end        -- has left it, or the application ends

function Game.OnApplicationFocus(focused) trace("Game.OnApplicationFocus", focused) end
function Game.OnApplicationPause(paused) trace("Game.OnApplicationPause", paused) end

PanelManager = {}

function PanelManager.OnOrientationChange(orientation) trace("PanelManager.OnOrientationChange", orientation) end
