-- Who comes into view, and leaves it. The scripts make the records of players and monsters; the client itself takes
-- their pets, their moves and what they drop from the server.
local weaponPart, mountChanged = 11, 1

cfg_new_beast_module = {{module_name = "fox"}}  -- the looks of pets

Network.on(80400102, function(seen)
  local data = UsData.New()
  data.kind, data.roleId, data.nickname, data.career = Kind.otherPlayer, seen.role_id, seen.name, seen.career
  data.px, data.py, data.spd = seen.pixel_x, seen.pixel_y, seen.speed / 100
  data.wingId, data.wingLvl = seen.wing_id, seen.wing_level
  if seen.weapon_id ~= 0 then data:AddEquipData(weaponPart, seen.weapon_id, false) end
  data:SetMountData(seen.mount_sort, seen.mount_lvl)
  ThingUtil.addUser(data):UpdateInView()
end)

Network.on(80400111, function(seen)
  local data, row = AnData.New(), Game.row("robot", seen.ai_sort)
  data.kind, data.roleId, data.cid, data.nickname = Kind.monster, seen.ai_id, tostring(seen.ai_sort), row.name
  data.sceneId, data.px, data.py, data.spd = seen.scene_id, seen.pixel_x, seen.pixel_y, seen.speed / 100
  data.hp, data.maxHp, data.deadType = seen.ai_blood, seen.max_blood, row.deadType
  ThingUtil.addAnimal(data):UpdateInView()
end)

Network.on(80400104, function(gone) ThingUtil.removeThing(gone.mover_id, false) end)

Network.on(80400208, function(change)
  if change.update_type == mountChanged then ThingUtil.rideJumpMounts(change.role_id, change.mount_id) end
end)

-- The client asks these about every player. Here nobody is hidden.
UserModel = {}
for name in ("OnLoad OnClick OnDestroy SetLabelPos IsShield IsShieldAppearance IsShieldFollower SetAction \z
              RefreshFightState"):gmatch("%a+") do
  UserModel[name] = function() return false end
end

function UserModel.RefreshMountState(player, rides)
  print(player.data.nickname .. (rides and " is in the saddle" or " dismounts"))
end
