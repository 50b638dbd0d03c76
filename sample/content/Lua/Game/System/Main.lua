-- The first script that the client runs. Afterwards it calls `Main`.
require "Trace"
require "Notifications"
require "Network"
require "Game"
require "Login"
require "Loading"
require "Windows"
require "Behaviours"

require "Player"
require "Others"
require "Scenes"
require "Fight"
require "Bag"
require "Quest"
require "Dungeon"
require "Chat"
require "Hud"

require "Story"  -- plays the player: a game for people leaves this out

function Main()
  trace("Main")
end
