-- The windows that are made of scripts. Those without a stored window are only names here.
local stored = {PackWindow = true}
local layer = Quellin.MainWinUtil.NORMAL_WINDOW_LAYER
local open = {}

local function load(name)
  return Engine.Node.make(ResourceManager.Instance:LoadSync(name, ResourceType.UI))
end

function MakeScreen()
  if not Engine.Node.find("MainUIRoot") then load("MainUIRoot"):surviveSceneLoads() end
end

function GOpenLuaWindow(param)  -- a WinParam
  local name = param.winName
  trace("GOpenLuaWindow", name, param.tabIdx)
  open[name] = stored[name] and load(name) or true
  if not stored[name] then return end
  for _, part in ipairs(open[name].children) do
    Quellin.Util.AddClick(part, function() trace("Tap", part.name) end)
  end
  PopupUtil.show(open[name], layer)
  ModuleConfig.getInstance():OpenOrCloseLuaWin(name, true)
end

function GCloseLuaWindow(name)  -- gives whether it was open
  trace("GCloseLuaWindow", name)
  local window = open[name]
  open[name] = nil
  if stored[name] and window then
    PopupUtil.close(window, true, layer)
    ResourceManager.Instance:Unload(name, ResourceType.UI)
    ModuleConfig.getInstance():OpenOrCloseLuaWin(name, false)
  end
  return window ~= nil
end
