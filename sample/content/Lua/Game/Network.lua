-- Messages that the client leaves to the scripts, and the state of the connections.
Network = {}

function Network.OnSocket(id, body, errorCode)
  if not Login.onSocket(id, body, errorCode) then trace("Network.OnSocket", id, body, errorCode) end
end
function Network.OnConnect(connection)
  trace("Network.OnConnect", connection)
  Login.onConnect()
end

-- The server is gone, or doesn't want this player. Here that ends the game, as a failure unless it was left.
function Network.OnDisconnect(errorCode, text)
  trace("Network.OnDisconnect", errorCode, text)
  if not Game.over then Engine.Application.quit(1) end
end
