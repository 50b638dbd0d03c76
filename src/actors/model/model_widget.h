#pragma once
#include <map>
#include <memory>
#include <vector>

#include "actors/model/model_object.h"
#include "engine/values/value.h"

namespace engine {
class Animator;
}

namespace client {

class AnimationListener;
class ModelEffect;

// A model that plays actions and carries effects, which go with it.
class ModelWidget : public ModelObject {
 public:
  using ModelObject::ModelObject;

  // `hangPointField`: the key under which the table "common" has the path of the hang point.
  bool UpdateModel(const std::string& modelPath, Node* parent, const std::string& hangPointField = {},
                   const std::string& defaultModelPath = {}) override;
  void Unload() override;

  // ---- actions: a type of `AnConst`, and its variant. The last one is kept until there is a model to play it.

  virtual void SetAction(int actionType, int actionTypeIdx = 1, bool force = false, float speed = 1);
  void RefreshAction() { SetAction(actionType, actionTypeIdx, true); }
  int actionID() const { return actionID_; }              // as last told to the animator
  Animator* animator() const { return animator_.get(); }  // null before the first action
  AnimationListener* animationListener() const { return animationListener_.get(); }

  int actionType = 0;
  int actionTypeIdx = 1;

  // ---- effects, by name

  using HangPoints = std::vector<std::string>;
  // A list of {path, hang point, second hang point}. The list waits for the model.
  void UpdateEffect(const Value& effectInfoTable);
  void UpdateEffect(const std::map<std::string, HangPoints>& effectInfoDic, Callback<void(ModelEffect*)> callback);
  // Null without a model. Without a parent the effect hangs on the model.
  ModelEffect* PlayEffect(const std::string& effectPath, Node* parent = nullptr, HangPoints hangPointPath = {});
  ModelEffect* PlayEffect(const std::string& effectPath, const std::string& effectName, Node* parent,
                          HangPoints hangPointPath);
  void AddEffect(const std::string& effectName, ModelEffect& fxObj);
  void HideEffect(const std::string& effectName);
  ModelEffect* GetEffect(const std::string& effectName) const;
  bool isHiddenEffect(const Node& part) const;  // whether this part of the model is an effect that is off
  bool HasEffect(const std::string& effectName) const { return effects_.contains(effectName); }
  void UnloadEffect(const std::string& effectName);
  void UnloadEffect(ModelEffect* fxObj);
  void UnloadEffects();  // all; "UnloadEffect" for the scripts

  bool setScalingMode = true;  // passed on to its effects

 protected:
  void OnLoad(TemplateAsset& asset) override;
  const std::map<std::string, std::shared_ptr<ModelEffect>>& effects() const { return effects_; }

  Value effectInfoTable_;  // the list of effects that waits for the model

 private:
  void dropEffects();
  void forgetWaiting(const std::string& effectName);
  ModelEffect& makeEffect(const std::string& effectName, Callback<void(ModelEffect*)> loaded = {});

  int actionID_ = 0;
  Ref<Animator> animator_;
  Ref<AnimationListener> animationListener_;
  std::map<std::string, std::shared_ptr<ModelEffect>> effects_;
};

void describe(Class<ModelWidget> c);

}  // namespace client
