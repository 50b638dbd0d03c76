-- Notifications of the client, for those who asked for them.
local listeners = {}

function Listen(name, listener)
  if not listeners[name] then
    listeners[name] = {}
    LuaUtil.AddNotityListener(name)
  end
  table.insert(listeners[name], listener)
end

function Notify(name, body) LuaUtil.SendNotification(name, body, false) end

function GDispatchNotifyToLua(name, data, data2, data3)
  if not listeners[name] then return trace("GDispatchNotifyToLua", name, data, data2, data3) end
  for _, listener in ipairs(listeners[name]) do listener(data, data2, data3) end
end
