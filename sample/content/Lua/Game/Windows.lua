-- The windows that are made of scripts. One that has a function here is made from the template of its name, and the
-- function brings it to life; the others are only names.
local layer = Quellin.MainWinUtil.NORMAL_WINDOW_LAYER
local open = {}
local alive = {}

function GOpenLuaWindow(param)  -- a WinParam
  local name = param.winName
  open[name] = true
  if name:find("TipsWindow") then print("The game says: " .. param.data.content) end
  if not alive[name] then return end
  trace("GOpenLuaWindow", name, param.tabIdx)
  local window = ResourceManager.Instance:LoadSync(name, ResourceType.UI):make()
  open[name] = window
  alive[name](window)
  PopupUtil.show(window, layer)
  -- Panels inside of it, such as lists, have to lie above its own.
  RenderUtility.NormalizePanelDepths(window, window.parent:get("Panel").depth + 1)
  ModuleConfig.getInstance():OpenOrCloseLuaWin(name, true)
end

function GCloseLuaWindow(name)  -- gives whether it was open
  local window = open[name]
  open[name] = nil
  if window and window ~= true then
    trace("GCloseLuaWindow", name)
    PopupUtil.close(window, true, layer)
    ResourceManager.Instance:Unload(name, ResourceType.UI)
    ModuleConfig.getInstance():OpenOrCloseLuaWin(name, false)
  end
  return window ~= nil
end

function alive.GreetingWindow(window)
  local field = window:child("name"):get("TextField")
  EventListener.of(window:child("ok")).click = function()
    print("你好," .. field.value .. "!")
    GCloseLuaWindow("GreetingWindow")
  end
end

function alive.PackWindow(window)
  for _, part in ipairs(window.children) do
    Quellin.Util.AddClick(part, function() trace("Tap", part.name) end)
  end
end
