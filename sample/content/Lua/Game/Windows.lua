-- The windows that are made of scripts. Here they are only names.
local open = {}

function GOpenLuaWindow(param)  -- a WinParam
  trace("GOpenLuaWindow", param.winName, param.tabIdx)
  open[param.winName] = param
end

function GCloseLuaWindow(name)  -- gives whether it was open
  trace("GCloseLuaWindow", name)
  local wasOpen = open[name] ~= nil
  open[name] = nil
  return wasOpen
end
