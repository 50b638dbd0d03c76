#include "core/timers/cool_down_manager.h"

#include <algorithm>

#include "core/global_var.h"
#include "core/timers/time_manager.h"
#include "engine/objects/services.h"

namespace client {
namespace {
constexpr int usualTime = 15;  // seconds
}

int CoolDownManager::GetCoolTime(const std::string& id) const {
  auto found = coolDic_.find(id);
  return found == coolDic_.end() ? 0 : found->second;
}

bool CoolDownManager::CanUse(const std::string& id) {
  if (GetCoolTime(id) > the<GlobalVar>().cur_tick) return false;
  coolDic_.erase(id);
  return true;
}

void CoolDownManager::removeCoolDown(const Listener& listener) {
  auto found = std::ranges::find(listeners_, listener);
  if (found != listeners_.end()) listeners_.erase(found);
}

void CoolDownManager::startCoolDown(const std::string& id, int remainTime, int totalTime) {
  const int total = totalTime < 1 ? usualTime : totalTime;
  if (total < remainTime) {
    if (auto running = coolings_.find(id); running != coolings_.end()) running->second.totalTime = total;
    return;
  }
  Cooling cooling{total - remainTime, total};
  coolings_[id] = cooling;
  notifyColls(id, std::min(cooling.percent(), 100), remainTime, totalTime);
  the<TimeManager>().add(Tick::to<&CoolDownManager::coolDownRender>(this));
}

void CoolDownManager::clearCoolByID(const std::string& id) {
  coolings_.erase(id);
  notifyColls(id, 100, 0, 0);
}

void CoolDownManager::clearCoolByKind(const std::vector<std::string>& ids) {
  for (const std::string& id : ids) {
    if (!canUse(id)) clearCoolByID(id);
  }
}

void CoolDownManager::coolDownRender() {
  // Over copies here and below: listeners start and clear cool-downs, and take their leave.
  for (const auto& [id, before] : std::map(coolings_)) {
    auto running = coolings_.find(id);
    if (running == coolings_.end()) continue;
    const Cooling cooling{running->second.elapsedTime + 1, running->second.totalTime};
    if (cooling.percent() > 99) {
      coolings_.erase(running);
      notifyColls(id, 100, 0, cooling.totalTime);
    } else {
      running->second = cooling;
      notifyColls(id, cooling.percent(), cooling.totalTime - cooling.elapsedTime, cooling.totalTime);
    }
  }
  if (coolings_.empty()) the<TimeManager>().remove(Tick::to<&CoolDownManager::coolDownRender>(this));
}

void CoolDownManager::notifyColls(const std::string& id, int percent, int remainTime, int totalTime) {
  for (const Listener& listener : std::vector(listeners_)) {
    if (ended()) return;  // a listener has left the game world
    listener(id, percent, remainTime, totalTime);
  }
}

}  // namespace client
