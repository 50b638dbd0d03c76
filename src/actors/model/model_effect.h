#pragma once
#include <vector>

#include "actors/model/model_object.h"
#include "engine/values/json.h"

namespace client {

// An effect that hangs on a model, at one or several points. Its row of the table "effect" tells when it begins and
// ends, and whether it stays where it began.
class ModelEffect : public ModelObject {
 public:
  using Listener = Callback<void(ModelEffect*)>;
  explicit ModelEffect(Listener loadCallback = {}, Listener destroyCallback = {});

  void UpdateEffect(const std::string& modelPath, Node* parent, std::vector<std::string> hangPointPathArr = {});
  void Play();  // from its beginning
  void Hide();  // also while it loads, or before its delay is over
  void SetActive(bool isActive) override;
  void Unload() override;

  Listener loadCallbackWithParam;  // called when the effect has been placed
  Listener destroyCallback;        // called when it has played, and is about to unload
  bool setScalingMode = false;     // in a window its particles follow the scale of their parents

 protected:
  void OnLoad(TemplateAsset& asset) override;
  void UpdateRenderQueue(Node& model) override;

 private:
  enum Hang { inWorld = 0, onHangPoint = 1 };  // any other: below the hang point, but starting at the parent's origin
  int setting(const char* key, int otherwise = 0) const;
  void show();
  void played();

  Json config_;
  int plays_ = 0;  // so that the end of one doesn't unload the next
  Ref<Node> modelParentTran_;
  std::vector<std::string> hangPointPathArr_;
  std::vector<Ref<Node>> effectsObj_;  // the copies at the further hang points
};

void describe(Class<ModelEffect> c);

}  // namespace client
