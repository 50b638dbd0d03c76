-- The buttons that lie over the world.
Hud = {}

local actions = {
  quest = Quest.follow,
  ride = Player.mountOrDismount,
  skill = function() Fight.useSkill(1) end,
  auto = Fight.switchAutoBattle,
  dungeon = Dungeon.enterOrLeave,
  voice = Chat.recordOrSend,
  leave = Game.leave,
}

local hud

function Hud.show()
  hud = ResourceManager.Instance:LoadSync("Hud", ResourceType.UI):make()
  hud:setParent(Engine.Node.find("MainUIRoot/Anchor/mainUI"), false)
  for name, action in pairs(actions) do
    Quellin.Util.AddClick(hud:child(name), function()
      if Scenes.current then action() end
    end)
  end
end

function Hud.hide()
  hud:destroy()
  ResourceManager.Instance:Unload("Hud", ResourceType.UI)
end
