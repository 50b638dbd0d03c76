-- The windows that are made of scripts. One that has a function here is made from the template of its name, and the
-- function brings it to life; the others are only names.
local open = {}
local alive = {}

-- A template as nodes, below a parent or as a root.
local function make(name, parent)
  return ResourceManager.Instance:LoadSync(name, ResourceType.UI):make(parent)
end

function GOpenLuaWindow(param)  -- a WinParam
  trace("GOpenLuaWindow", param.winName, param.tabIdx)
  local window = true
  if alive[param.winName] then
    window = make(param.winName, Engine.Node.find("MainUIRoot/Anchor/mainUI"))
    alive[param.winName](window)
  end
  open[param.winName] = window
end

function GCloseLuaWindow(name)  -- gives whether it was open
  trace("GCloseLuaWindow", name)
  local window = open[name]
  open[name] = nil
  if window and window ~= true then window:destroy() end
  return window ~= nil
end

function alive.GreetingWindow(window)
  local field = window:child("name"):get("TextField")
  EventListener.of(window:child("ok")).click = function()
    print("你好," .. field.value .. "!")
    GCloseLuaWindow("GreetingWindow")
  end
end
