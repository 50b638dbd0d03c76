#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/objects/services.h"
#include "engine/objects/shared.h"

namespace client {

// One skill of the own role.
class SkillListVO : public Record {
 public:
  bool IsMaxLevel() const { return skillLvl == maxLvl; }

  int skillID = 0;
  int skillLvl = 0;
  int maxLvl = 41;
  bool isCanUse = true;  // not while it cools down
  int mp = -1;
};
void describe(Class<SkillListVO> c);

// The own role's skills, and which of them are equipped: the<SkillDataCenter>().
class SkillDataCenter : public OneOfAKind {
 public:
  using Skills = std::map<int, std::shared_ptr<SkillListVO>>;

  // ---- the slots; the first always has the base attack

  void setScheme(std::vector<int> skills);  // "UpdateSchemeSkill" with a list, for the scripts
  void UpdateSchemeSkill(int index, int skillID);
  void InterchangeSkill(int index1, int index2);
  bool HasEquipped(int skillID) const;
  int GetSkillIdByIndex(int index) const;  // 0 when the slot is empty, or there is none

  // ---- the skills

  void Reset();
  bool HasData() const { return !skillData.empty(); }
  void setSkills(Skills skills) { skillData = std::move(skills); }  // "UpdateSkillData" with a table, for the scripts
  void UpdateSkillData(int skillID, std::shared_ptr<SkillListVO> data) { skillData[skillID] = std::move(data); }
  // For an unknown skill this makes a new record, which isn't kept.
  std::shared_ptr<SkillListVO> GetSkillDataByID(int skillID) const;
  void UpgradeSkill(int skillId, int lvl);
  void SkillCool(int skillId, bool start);
  bool IsCanUseSkill(int skillID) const;

  void UpdateMp(int mp);
  void UpdatePlayerMp(int playerMp) { isHasMp = playerMp >= maxMp; }

  std::vector<int> skillIDList;  // by slot
  Skills skillData;
  int maxMp = 0;  // the highest that `UpdateMp` was told
  bool isHasMp = true;
  bool isSilence = false;         // by a buff, or by the scripts
  bool isSilencedByBuff = false;  // else a list of all buffs doesn't end it

  // Kept for the scripts.
  int savvy = 0;
  bool isActivate = false;
  int minusNum = 0;
  bool isOpenSealingGod = false;

 private:
  bool CheckIndex(int index) const;
  std::shared_ptr<SkillListVO> known(int skillID) const;
};
void describe(Class<SkillDataCenter> c);

}  // namespace client
