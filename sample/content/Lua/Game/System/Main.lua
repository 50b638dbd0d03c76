-- The first script that the client runs. Afterwards it calls `Main`.
require "Trace"
require "Notifications"
require "Game"
require "Login"
require "Chat"
require "Network"
require "Windows"
require "Loading"
require "Behaviours"
require "Player"
require "Scenes"
require "Others"
require "Tour"

function Main()
  trace("Main")
end
