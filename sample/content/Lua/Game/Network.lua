-- Messages that the client leaves to the scripts, and the state of the connections.
Network = {}

function Network.OnSocket(id, body, errorCode)
  if not Login.onSocket(id, body, errorCode) then trace("Network.OnSocket", id, body, errorCode) end
end
function Network.OnConnect(connection)
  trace("Network.OnConnect", connection)
  Login.onConnect()
end
function Network.OnDisconnect(errorCode, text) trace("Network.OnDisconnect", errorCode, text) end
