-- The first script that the client runs. Afterwards it calls `Main`.
require "Trace"
require "Game"
require "Network"
require "Notifications"
require "Windows"
require "Loading"
require "Behaviours"
require "Player"
require "Tour"

function Main()
  trace("Main")
end
