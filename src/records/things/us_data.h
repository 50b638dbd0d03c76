#pragma once
#include <map>

#include "engine/values/nil_until_set.h"
#include "records/things/an_data.h"

namespace client {

class BodyEquipUpdateVO;
class EquipVO;
class FactionVo;
class FriendVO;
class TeamVo;

// A player.
class UsData : public AnData {
 public:
  using Equipment = std::map<int, std::shared_ptr<EquipVO>>;  // by part, see ToolUtil
  using BodyList = std::vector<std::shared_ptr<BodyEquipUpdateVO>>;

  UsData();

  static std::shared_ptr<EquipVO> itemAt(const Equipment& equipment, int part);  // or null

  std::string modelPath() override;
  std::string defaultModelPath() const override;
  std::string headIconPath() const override;
  std::string nickname() const override;  // with the name of its world, or marked as a copy

  // The weapon to show, or null. A fashion weapon takes over luck and level from the equipped one.
  std::shared_ptr<EquipVO> equipData();
  std::string weaponPath();
  std::string defaultWeaponPath() const;
  std::string xianqiPath() const;
  std::string spoorPath() const;
  std::string jumpFxPath() const;
  std::string runFxPath() const;

  std::shared_ptr<UsData> GetUIModelData() const;  // its looks, for a model inside a window
  std::shared_ptr<EquipVO> AddEquipData(int part, const std::string& equipID, bool isFashion);  // replaces the old one
  void SetMountData(int mountId, int mountLvl);  // `mountId` below 1: no mount
  bool IsSameFaction(const UsData& other) const;

  int serverId = 0;
  NilUntilSet<std::string> serverPrev;  // prefix
  int career = 1;
  int pk_state = 0;
  int vipType = 0;
  int skillBuffIcon = 0;
  int onLine = 0;  // 1: a copy of a player
  Equipment equipList;
  Equipment fashionList;  // shown in place of what is equipped
  BodyList bodyList;
  std::vector<std::shared_ptr<FriendVO>> nearList;
  std::shared_ptr<FactionVo> factionVo;    // never null
  std::shared_ptr<TeamVo> teamVo;          // never null
  std::shared_ptr<MountsData> mountsData;  // while riding
  int64_t petId = 0, beautyId = 0, partnerId = 0;
  bool isCollecting = false;
  double MaxBloodCap = 0, currentHp = 0;  // the blood pool
  int wingId = 0, wingLvl = 0;
  int talismanId = 0, talismanGrade = 0;
  int allIntensifyLvl = 0;
  int xianqiId = 0;  // artefact
  int spoorId = 0;   // footprints
  int militaryRank = 0;
  bool is_offline_hook = false;  // fights by itself while its player is offline
  int64_t masterId = 0;          // who summoned this copy
  int cloakId = 0;
  int titleId = 0;  // an honour, whose picture hangs over the name
  int special_equip_id = 0;
  int boss_belong = 0;
  NilUntilSet<std::string> worldName;  // in cross-server scenes
};
void describe(Class<UsData> c);

}  // namespace client
