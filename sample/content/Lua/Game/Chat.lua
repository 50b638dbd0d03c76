-- Voice messages: the player records one, and listens to each that the chat server announces.
Chat = {connection = "ChatConnection", isOnline = false, voicesHeard = 0}

local worldChannel = 1
local recordsSince

function Chat.begin(address, port) NetworkManager.Instance:SendConnect(address, port, Chat.connection) end

function Chat.recordOrSend()
  if not recordsSince then
    recordsSince = Engine.Time.game
    return LuaUtil.StartRecord()
  end
  local message = ChatSendVO.New()
  message.channel, message.voiceLen = worldChannel, math.max(math.floor(Engine.Time.game - recordsSince), 1)
  recordsSince = nil
  print("You send a voice message")
  LuaUtil.StopRecord(message)
end

Network.on(80200002, function(news)
  local line = news.content[1]
  LuaUtil.GetVoice(tostring(line.voice_id), line.channel, Chat.connection)
end)

Listen("PlayVoiceEffect", function(voice)
  Chat.voicesHeard = Chat.voicesHeard + 1
  print(("You hear a voice of %d s"):format(voice.voiceLength))
end)
