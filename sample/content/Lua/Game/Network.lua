-- Messages that the client leaves to the scripts, and the state of the connections.
Network = {}

function Network.OnSocket(id, body, errorCode)
  if Login.onSocket(id, body, errorCode) or Chat.onSocket(id, body) or Others.onSocket(id, body) then return end
  trace("Network.OnSocket", id, body, errorCode)
end
function Network.OnConnect(connection)
  trace("Network.OnConnect", connection)
  if connection == Chat.connection then Chat.onConnect() else Login.onConnect() end
end

-- The server is gone, or doesn't want this player. Here that ends the game, as a failure unless it was left.
function Network.OnDisconnect(errorCode, text)
  trace("Network.OnDisconnect", errorCode, text)
  if not Game.over then Engine.Application.quit(1) end
end
