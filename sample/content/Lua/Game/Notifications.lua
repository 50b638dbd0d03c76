-- Notifications of the client, for those who asked for them.
local listeners = {}

function Listen(name, listener)
  listeners[name] = listener
  LuaUtil.AddNotityListener(name)
end

function GDispatchNotifyToLua(name, data, data2, data3)
  if listeners[name] then return listeners[name](data, data2, data3) end
  trace("GDispatchNotifyToLua", name, data, data2, data3)
end
