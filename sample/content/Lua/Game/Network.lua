-- Messages that the client leaves to the scripts, and the state of the connections.
Network = {}

function Network.OnSocket(id, body, errorCode) trace("Network.OnSocket", id, body, errorCode) end
function Network.OnConnect(connection) trace("Network.OnConnect", connection) end
function Network.OnDisconnect(errorCode, text) trace("Network.OnDisconnect", errorCode, text) end
