#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/objects/callback.h"

namespace client {

// The cool-downs of one stay in the game world, in seconds of the server's clock. There are two kinds: ends that are
// only looked up, and running ones that tell their listeners each second.
class CoolDownManager : public Object {
 public:
  // ---- ends

  void SetCoolData(const std::string& id, int endSecond) { coolDic_[id] = endSecond; }
  int GetCoolTime(const std::string& id) const;  // 0 when unknown
  bool IsInCool(const std::string& id) const { return coolDic_.contains(id); }
  bool CanUse(const std::string& id);  // also forgets a cool-down that is over
  void RemoveCool(const std::string& id) { coolDic_.erase(id); }

  // ---- running ones

  using Listener = Callback<void(const std::string& id, int percent, int remainTime, int totalTime)>;
  void registerCoolDown(Listener listener) { listeners_.push_back(std::move(listener)); }
  void removeCoolDown(const Listener& listener);

  void startCoolDown(const std::string& id, int remainTime, int totalTime);
  void clearCoolByID(const std::string& id);
  void clearCoolByKind(const std::vector<std::string>& ids);
  bool canUse(const std::string& id) const { return !coolings_.contains(id); }

 private:
  struct Cooling {
    int elapsedTime, totalTime;
    int percent() const { return int(float(elapsedTime) / float(totalTime) * 100); }
  };
  void coolDownRender();
  void notifyColls(const std::string& id, int percent, int remainTime, int totalTime);

  std::map<std::string, int> coolDic_;
  std::map<std::string, Cooling> coolings_;
  std::vector<Listener> listeners_;
};

}  // namespace client
