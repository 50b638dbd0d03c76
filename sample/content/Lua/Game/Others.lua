-- Other players. The scripts make their records; the client takes their pets and their moves from the server itself.
Others = {}

local otherPlayer, weaponPart = 1, 11

cfg_new_beast_module = {{module_name = "fox"}}  -- the looks of pets

function Others.onSocket(id, body)
  if id ~= 80400102 then return false end
  local seen, data = messages.decode(id, body), UsData.New()
  data.kind, data.roleId, data.nickname, data.career = otherPlayer, seen.role_id, seen.name, seen.career
  data.px, data.py, data.spd = seen.pixel_x, seen.pixel_y, seen.speed / 100
  data.wingId, data.wingLvl = seen.wing_id, seen.wing_level
  if seen.weapon_id ~= 0 then data:AddEquipData(weaponPart, seen.weapon_id, false) end
  data:SetMountData(seen.mount_sort, seen.mount_lvl)
  SettingData.playerLimitNum = 20
  ThingUtil.addUser(data):UpdateInView()
  return true
end

-- The client asks these about every player. Here nobody is hidden.
UserModel = {}
for name in ("OnLoad OnClick OnDestroy SetLabelPos IsShield IsShieldAppearance IsShieldFollower SetAction \z
              RefreshFightState RefreshMountState"):gmatch("%a+") do
  UserModel[name] = function() return false end
end

function UserModel.RefreshMountState(player, rides)
  if rides then print(player.data.nickname .. " is in the saddle") end
end
