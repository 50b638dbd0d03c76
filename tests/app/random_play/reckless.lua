-- Scripts that know no restraint. They do nothing that is wrong in itself, but anything at any time: also inside the
-- client's hooks, and to the very object that has called.
Reckless = {}

local RolePlayer, WorldMapUtil = Quellin.RolePlayer, Quellin.WorldMapUtil
local upTo = math.random
local game = {temper = 0, firstId = 2, lastId = 2}  -- until `Reckless.begin` tells it
math.randomseed(1)

local function oneIn(count) return upTo(count) == 1 end
local function anyOf(list) return list[upTo(#list)] end
local function someId() return upTo(game.firstId, game.lastId) end
local function somewhere() return 21 + upTo(-50, 50) / 10, 21 + upTo(-50, 50) / 10 end
local function role() return PlayerData.getInstance().data end

-- ---- deeds

local deeds, upheavals = {}, nil
local function deed(weight, work)
  for _ = 1, weight do deeds[#deeds + 1] = work end
end

-- The same for a deed that needs somebody, who may well be missing.
local function deedOn(weight, find, work)
  deed(weight, function()
    local it = find()
    if it then work(it) end
  end)
end
local function thing() return ThingUtil.getThingById(oneIn(5) and anyOf {21, 22, 23, 50} or someId()) end
local function own() return GlobalVar.player end
local function drop() return ThingUtil.getThingById(game.lastId + upTo(4)) end
local function player() return oneIn(2) and own() or ThingUtil.getUserPlayerById(someId()) end

local depth = 0
local function meddle()
  if game.temper == 0 or depth > 2 or not oneIn(game.temper) then return end
  depth = depth + 1
  anyOf(oneIn(8) and upheavals or deeds)()
  depth = depth - 1
end
local function callback() return function() meddle() end end  -- a new one each time

local function changeScene(id)
  if not GlobalVar.gameWorld then return end
  role().sceneId, role().px, role().py = id, somewhere()
  LuaUtil.SceneChange(id, oneIn(2))
end

local function restart() if game.restarts then GameManager.Instance:Reload() end end

upheavals = {
  function() GameManager.Instance:ExitScene() end,
  function() GameManager.Instance:EnterScene() end,
  function() changeScene(anyOf(game.scenes)) end,
  function() changeScene(anyOf(game.scenes)) end,
  function() LuaUtil[anyOf {"ChangeQuickFuben", "ExitQuickFuben"}](anyOf(game.scenes)) end,
  function() ThingUtil.removeAll() end,
  function() if oneIn(2) then NetworkManager.Instance:Disconnect("") end end,
  restart,
}

-- Scene objects

local function living(data, kind)
  data.kind, data.roleId, data.nickname, data.sceneId = kind, someId(), "Somebody", role().sceneId
  data.hp, data.maxHp, data.spd = anyOf {0, 100, 100, 100}, 100, anyOf {1, 1.5}
  data.px, data.py = somewhere()
  data.camp_id, data.colorId = upTo(0, 2), upTo(0, 3)
  return data
end

local function arrive(it)
  it.extTable = {owner = it}
  if not oneIn(4) then it:UpdateInView() end
end

local function dress(data)
  data.career, data.titleId, data.lucky = upTo(3), upTo(0, 1), upTo(0, 5)
  data.wingId, data.wingLvl, data.cloakId = upTo(0, 2), upTo(10), upTo(0, 2)
  data.xianqiId, data.spoorId = anyOf {0, 3}, upTo(0, 1)
  data.skillBuffIcon, data.partnerId = anyOf {0, 21005}, oneIn(8) and someId() or 0
  data.factionVo.name = anyOf {"", "Guild"}
  if oneIn(2) then data:AddEquipData(11, "sword", oneIn(4)) end
  if oneIn(4) then data:AddEquipData(2, "robe", oneIn(4)) end
  data:SetMountData(anyOf {0, 0, 600, 602}, anyOf {0, 3, 28})
  return data
end

local function inWorld() return GlobalVar.gameWorld end
deedOn(12, inWorld, function()
  local data = living(AnData.New(), anyOf {2, 2, 2, 2, 4})
  data.cid, data.deadType, data.monsterType = anyOf {"wolf", "wolf", "505000021"}, upTo(0, 5), anyOf {0, 0, 2, 4}
  arrive(oneIn(10) and ThingUtil.addFlowerCar(data) or ThingUtil.addAnimal(data))
end)
deedOn(8, inWorld, function() arrive(ThingUtil.addUser(dress(living(UsData.New(), 1)))) end)
deed(5, function() ThingUtil.removeThing(someId(), oneIn(2)) end)
deed(1, function() ThingUtil.changePlayerId(someId(), someId()) end)
deed(1, function() ThingUtil.ShowAllExitEffect(oneIn(2)) end)
deed(1, function() if role().sceneId == 10100 then LuaUtil.LoadEffect(upTo(2), upTo(0, 2)) end end)
deed(1, function() LuaUtil[anyOf {"SetCityArgumentEffect", "SetRemoveCityArgumentEffect"}]() end)
deed(1, function() LuaUtil.UpdateNpcState({anyOf {21, 22}}, {anyOf {21, 22}}) end)
deedOn(1, thing, function(it) it:SetActive(not oneIn(3)) end)
deedOn(1, player, function(it) it:SetStone(oneIn(2)) end)
deedOn(1, player, function(it) it:PlayEffect("spark", it.model, {}) end)
deedOn(4, player, function(it)
  it[anyOf {"CheckSkillForwardMove", "ShowTitleTimer", "changeLabel", "deleteLabel", "updateSkillIcon", "callBackPet",
            "callBackBeauty", "StopJump", "stopMove"}](it)
end)
deedOn(2, player, function(it) it:updateLife(anyOf {0, 100, 100, 100}, 100) end)
deedOn(3, player, function(it) ThingUtil.rideJumpMounts(it.data.roleId, anyOf {0, 600, 602}) end)
deedOn(4, player, function(it)
  dress(it.data)
  it[anyOf {"UpdateModel", "UpdateWing", "UpdateWeapon", "UpdateMount", "UpdatePiFeng", "UpdateXianQi"}](it)
end)

-- The own player

deedOn(3, own, function(it) it:moveToObject({somewhere()}, 0) end)
deedOn(3, own, function(it)
  local target = thing()
  if target then it:moveToObject(target, RolePlayer[anyOf {"FIGHT", "NPC_TALK", "PRODUCE", "FOLLOW"}]) end
end)
deedOn(2, drop, function(it) if own() then own():moveToObject({it.data.px, it.data.py}, 0) end end)
deedOn(1, own, function(it) it:cancelAutoPath() end)
deedOn(2, own, function(it)
  local route = AutoRouteVO.New()
  route.sceneId, route.absolute, route.onReachCall = anyOf(game.scenes), {somewhere()}, callback()
  WorldMapUtil.endPoint = route
  if route.sceneId == role().sceneId then it:moveToObject(route, 0) else WorldMapUtil.moveTo(route) end
end)
deed(1, function()  -- a tap on the mini-map
  local place = Quellin.BaseVo.New()
  place.sceneId, place.posX, place.posY = anyOf(game.scenes), somewhere()
  WorldMapUtil.move(place)
end)
deed(8, function()
  GlobalVar.selectedId = someId()
  LuaUtil.UseSkill(anyOf(game.skills), upTo(0, 4))
end)
deed(1, function() SkillDataCenter.SkillCool(anyOf(game.skills), false) end)
deed(2, function()
  GlobalVar.hooking = oneIn(2)
  HookControl.Instance[GlobalVar.hooking and "Start" or "Stop"](HookControl.Instance)
end)
deed(2, function() role().vertigo, GlobalVar.isDramaing = false, oneIn(10) end)

-- The camera, settings and sounds

deed(1, function()
  LuaUtil[anyOf {"RestoreNormalCamera", "SetFollowTarget", "ChangeSceneEffect", "OnBlockBtnClick"}]()
end)
deed(2, function()
  SettingData[anyOf {"isShieldAppearance", "isShieldEffect", "isShieldFollower", "isShieldSceneEffect",
                     "isShieldSelfAppearance", "isShieldSelfEffect", "isShieldSelfFollower"}] = oneIn(4)
  SettingData.playerLimitNum, SettingData.isOpenMusic, SettingData.isOpenSound = upTo(0, 9), not oneIn(4), not oneIn(4)
  LuaUtil.SettingMusic()
end)
deed(2, function() AudioManager.play(tostring(upTo(4)), false) end)
deed(1, function() AudioManager.stop(tostring(upTo(4))) end)
deed(1, function() LuaUtil.GetVoice(tostring(upTo(4)), 1, "MainConnection") end)
deed(1, function() if oneIn(2) then LuaUtil.StartRecord() else LuaUtil.StopRecord(ChatSendVO.New()) end end)

-- Windows, and what they ask of the features

local window  -- the scripts' own: one large button
function GOpenLuaWindow(param)
  if param.winName == "OfTheScripts" and not window and not game.restarts then  -- new scripts would have lost it
    window = Engine.Node.find("MainUIRoot"):addChild(param.winName)
    window:add("Widget")
    window:add("BoxCollider").size = {600, 400, 0}
    EventListener.of(window).click = function() GCloseLuaWindow("OfTheScripts") end
    ModuleConfig.getInstance():OpenOrCloseLuaWin(param.winName, true)
    PopupUtil.show(window, Quellin.MainWinUtil.NORMAL_WINDOW_LAYER)
  end
  meddle()
end

function GCloseLuaWindow(name)
  local shown = name == "OfTheScripts" and window
  if shown then
    window = nil
    ModuleConfig.getInstance():OpenOrCloseLuaWin(name, false)
    PopupUtil.close(shown, true, Quellin.MainWinUtil.NORMAL_WINDOW_LAYER)
  end
  meddle()
  return shown and true
end

deed(3, function()
  local param = WinParam.New(anyOf {"test", "EditWishWindow", "OfTheScripts"}, upTo(0, 1), upTo(0, 2), 1)
  LuaUtil.SendNotification("menuOpen", param, false)
end)
deed(2, function() PopupUtil.closeAllWin("", false) end)

local portrait  -- a player inside a window
local function closePortrait()
  local shown = portrait
  portrait = nil
  if shown then shown:dispose() end
end
deedOn(1, player, function(it)
  if portrait or game.restarts then return closePortrait() end  -- scripts that start anew would have lost it
  portrait = Quellin.UserPlayer.New(callback())
  portrait.isUIModel, portrait.parent = true, Engine.Node.find("MainUIRoot/window")
  portrait:InitData(it.data:GetUIModelData())
  portrait:LoadModel()
end)
deed(3, function()
  LuaUtil.SendNotification(anyOf(game.requests), anyOf {1, "2", true, {1, 2, 3}, {"1", "2"}, {sort = 1}}, false)
end)

-- ---- hooks

local function hooks(owner, names)
  for name in names:gmatch("%a+") do owner[name] = meddle end
end
MapManager = {}
hooks(AnimalModel, "OnLoad OnClick OnDestroy IsShield")
hooks(UserModel, "OnLoad OnClick OnDestroy SetLabelPos IsShield IsShieldAppearance IsShieldFollower SetAction \z
                  RefreshFightState RefreshMountState")
hooks(PlayerModel, "OnStartMove OnStopMove Attacked OnReachTarget IsShieldAppearance IsShieldFollower")
hooks(ModelManager, "AddModel RemoveModel RemoveAllModel")
hooks(MapManager, "IsCrossServer SetMapIcon")
hooks(HookControl, "Pause Resume")
hooks(Network, "OnDisconnect")
hooks(Game, "OnStart OnDestroy")
cfg_new_beast_module = {{module_name = "wolf", effectPath = {{"spark", "root"}}}}
PackData = {GetLeftCountById = function() return upTo(0, 9) end}

function DropItemModel.OnLoad(it)
  it.data.extData.dropItemType, it.data.extData.color = upTo(0, 1), upTo(0, 5)
  it.model.worldPosition = {it.data.px, 1, it.data.py}
  it.model:addChild(tostring(it.data.roleId)):add("BoxCollider").size = {1, 2, 1}
  meddle()
end

function MapManager.IsShowModelIcon() return meddle() or true end
function FightControl.CanAttack(it) return meddle() or it.data.kind == 2 and not it.isDead end
function ModelSelection.CanSelect() return meddle() or true end
function ModelSelection.SelectModel(it, selected)
  GlobalVar.selectedId = selected and it.data.roleId or 0
  meddle()
end

function HookControl.Attack()
  local target = ThingUtil.getThingById(someId())
  if target and FightControl.CanAttack(target) then HookControl.Instance:UseSkill(target, 0) end
end

function GDispatchNotifyToLua(name, body)
  if name == "sSceneChange" then changeScene(tonumber(body)) end
  if name == "ShowCollect" and body.callBack then LuaLooper.Instance:callLater(body.callBack, 1) end
  meddle()
end

-- ---- for the test

-- `temper`: one in how many calls of a hook does something; 0: none. `restarts`: whether the scripts may start anew.
function Reckless.begin(seed, settings)
  math.randomseed(seed)
  game, Reckless.hasBegun = settings, true
end

function Reckless.act()
  if oneIn(200) then return restart() end
  anyOf(oneIn(150) and upheavals or deeds)()
end

function Reckless.calmDown()
  closePortrait()
  GCloseLuaWindow("OfTheScripts")
  ThingUtil.ShowAllExitEffect(true)
  LuaUtil.ClearAudioClipMemory()
  GlobalVar.hooking, GlobalVar.isDramaing, WorldMapUtil.endPoint = false, false, nil
  SettingData.isOpenMusic, SettingData.isOpenSound, SettingData.isShieldSceneEffect = true, true, false
  LuaUtil.SettingMusic()
  if own() then own():SetStone(false) end
end
