#pragma once
#include <string>
#include <vector>

#include "engine/objects/shared.h"
#include "resources/asset_handle.h"

namespace engine {
class Node;
class TemplateAsset;
}  // namespace engine

namespace client {

class AttackVO;

// An effect that is made for one attack, out of any number of copies of its model. Only the copies are used again: they
// come from the manager's cache, and go back there after the ticks that its row of the table "effect" gives.
class EffectObject : public Shared {
 public:
  void PlayEffect(std::shared_ptr<AttackVO> vo);
  void OnFinishPlay();

 protected:
  virtual void Play(Node& model) = 0;  // places `model`, the first copy, and any others
  Node& addCopyOf(const Node& model);  // the new copy is switched off

  std::shared_ptr<AttackVO> attackVO_;

 private:
  void OnLoad(TemplateAsset& asset);
  void start(Node& model);

  std::string effectName_;
  AssetHandle<TemplateAsset> asset_;  // only while it loads
  std::vector<Ref<Node>> copies_;
};

// Chain lightning: a link from the attacker to its main target, and from each target to the next. The model is one unit
// long, along its z axis.
class LightningLinkEffect : public EffectObject {
 public:
  static constexpr int skillId = 410000051;

 private:
  void Play(Node& model) override;
};

}  // namespace client
