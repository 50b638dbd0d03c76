-- Messages that the client leaves to the scripts, and the state of the connections.
Network = {refusals = 0}

local handlers = {}

function Network.send(id, fields) NetworkManager.Instance:SendSocket(id, messages.encode(id, fields)) end

-- The handler gets the message as a table, and its error code. Without `alsoRefusals` it only hears of successes.
function Network.on(id, handler, alsoRefusals) handlers[id] = {call = handler, alsoRefusals = alsoRefusals} end

local heartbeat = 50999999  -- has the server's time in place of an error code

function Network.OnSocket(id, body, errorCode)
  local handler = handlers[id]
  if id == heartbeat then return end
  if handler and (errorCode == 0 or handler.alsoRefusals) then return handler.call(messages.decode(id, body), errorCode) end
  if errorCode == 0 then return trace("Network.OnSocket", id, body) end
  Network.refusals = Network.refusals + 1
  print(("The server refuses: %d with the error %d"):format(id, errorCode))
end

function Network.OnConnect(connection)
  if connection == Chat.connection then Chat.isOnline = true else Login.onConnect() end
end

-- The server is gone, or doesn't want this player. Here that ends the game, as a failure unless it was left.
function Network.OnDisconnect(errorCode, text)
  trace("Network.OnDisconnect", errorCode, text)
  if not Game.over then Engine.Application.quit(1) end
end
