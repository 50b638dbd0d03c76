-- The way into the game: the login server names a gateway, the gateway the servers of the scenes.
Login = {}

local Routine = require "Routine"

local network = NetworkManager.Instance
local account = {account = "sample", session = "hi"}

local greet  -- the first words to the server that is being connected

local function visit(address, port, words)
  greet = words
  network:SendConnect(address, port)
  Routine.start(function()
    while greet do  -- nobody has answered yet
      Routine.wait(3)
      network:Reconnect()
    end
  end)
end

-- The player has an account: the center server lists the game servers. Here everybody takes the first one.
function Login.chooseServer(query)
  SDKInterface.Instance:SendMsgToPhp(query, function(list)
    local server = cjson.decode(list)[1]
    print("You choose the server " .. server.name)
    RuntimeEnvironment.Instance.flag = server.flag
    Login.begin(server.address, server.port)
  end)
end
Listen("GAME_sGetServerList", Login.chooseServer)

function Login.begin(address, port)
  network:AddListener()
  LuaUtil.RemoveMsgListener(50600101)  -- we take the gateway's answer ourselves
  visit(address, port, function() Network.send(10700101, account) end)
end

function Login.onConnect()
  local words = greet
  greet = nil
  words()
end

Network.on(50700101, function(reply, errorCode)
  if errorCode ~= 0 then return network:OnDisconnect(errorCode) end
  visit(reply.gate_ip, reply.gate_port, function() Network.send(10600101, account) end)
end, true)

Network.on(50600101, function(reply, errorCode)
  if errorCode ~= 0 then return network:OnDisconnect(errorCode) end
  local server = reply.scene_addrs[1]
  print("You are " .. Player.become(reply.role_list[1], server.scene_id).nickname)
  visit(server.address, server.port, function()
    GameManager.Instance:EnterScene()
    Chat.begin(server.address, server.port)
  end)
end, true)
