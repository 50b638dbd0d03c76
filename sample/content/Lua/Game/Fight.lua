-- The rules of fighting: what can be selected and attacked, skills, and auto-battle.
Fight = {}

local GlobalVar = Quellin.GlobalVar

-- Targets

FightControl = {}

function FightControl.CanAttack(thing) return thing.data.kind == Kind.monster and not thing.isDead end

ModelSelection = {}

function ModelSelection.CanSelect(thing) return thing.data.kind == Kind.drop or FightControl.CanAttack(thing) end

function ModelSelection.SelectModel(thing, selected)
  local before = ThingUtil.getThingById(GlobalVar.selectedId)
  if before then before._selected = false end
  thing._selected = selected
  GlobalVar.selectedId = selected and thing.data.roleId or 0
end

-- The floating numbers, as lines in the log.
Listen("GAME_FightNumber", function(number)
  local victim, attacker = ThingUtil.getThingById(number.dataId).data, ThingUtil.getThingById(number.attackId)
  print(("%s hits %s for %d%s"):format(attacker and attacker.data.nickname or "Something", victim.nickname, number.num,
                                       victim.hp > 0 and "" or ": it falls"))
end)

-- Skills

Listen("SetSkillData", function()  -- the server has said which are in the slots
  for _, id in ipairs(SkillDataCenter.skillIDList) do
    local skill = SkillListVO.New()
    skill.skillID, skill.skillLvl = id, 1
    SkillDataCenter.UpdateSkillData(id, skill)
  end
end)

Listen("SkillCool", function(id)  -- one has been cast
  local row = Game.row("player_skill", id)
  print("You cast " .. row.name)
  LuaLooper.Instance:callLater(function() SkillDataCenter.SkillCool(id, false) end, row.coolDown)
end)

function Fight.useSkill(slot)
  local id = SkillDataCenter.GetSkillIdByIndex(slot)
  if SkillDataCenter.IsCanUseSkill(id) then LuaUtil.UseSkill(id, slot) end
end

-- Auto-battle. The client picks up and chooses the skill, the scripts choose the target.

function HookControl.Attack()
  local target = Scenes.nearest(FightControl.CanAttack)
  if target then HookControl.Instance:UseSkill(target, 0) end
end

local function stopAutoBattle()
  if not GlobalVar.hooking then return end
  print("Auto-battle is off")
  HookControl.Instance:Stop()
end
Listen("GAME_StopHooking", stopAutoBattle)  -- an NPC was tapped
Listen("GAME_LeaveMap", stopAutoBattle)

function Fight.switchAutoBattle()
  if GlobalVar.hooking then return stopAutoBattle() end
  print("Auto-battle is on")
  GlobalVar.hooking = true
  HookControl.Instance:Start()
end
