-- The player says a word into the microphone, and listens to it when the chat server announces it.
Chat = {connection = "ChatConnection"}

local Routine = require "Routine"

function Chat.begin(address, port) NetworkManager.Instance:SendConnect(address, port, Chat.connection) end

function Chat.onConnect()
  Routine.start(function()
    while not rawget(_G, "ChatSendVO") do Routine.wait(0.1) end  -- one of the classes that come later
    LuaUtil.StartRecord()
    Routine.wait(1)
    local message = ChatSendVO.New()
    message.channel = 1
    message.voiceLen = 1
    LuaUtil.StopRecord(message)
  end)
end

Listen("PlayVoiceEffect", function(voice) print(("You hear a voice of %d s"):format(voice.voiceLength)) end)

function Chat.onSocket(id, body)
  if id == 80200002 then
    local line = messages.decode(id, body).content[1]
    LuaUtil.GetVoice(tostring(line.voice_id), line.channel, Chat.connection)
    return true
  end
end
