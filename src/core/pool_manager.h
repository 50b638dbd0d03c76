#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "engine/objects/object.h"
#include "engine/objects/services.h"

namespace client {

// Keeps components for another use, one pool for each class. Take one out with `getFromPool` and `removeOne`.
// Components that ended with their scene are dropped.
class PoolManager {
 public:
  template <class T>
  static void initTypePool(int maxCount) {  // an existing pool stays as it is
    if (!pool<T>().maxCount) pool<T>().maxCount = maxCount;
  }
  template <class T>
  static T* getFromPool() {  // the one that was returned first, which stays in the pool
    auto& all = living<T>();
    return all.empty() ? nullptr : all.front().get();
  }
  // False when there is no pool or the pool is full. A pool takes one component more than its maximum.
  template <class T>
  static bool returnToPool(T* component) {
    auto& all = living<T>();
    if (!component || !pool<T>().maxCount) return false;
    if (std::ranges::find(all, component, &Ref<T>::get) != all.end()) return true;
    if (int(all.size()) > *pool<T>().maxCount) return false;
    all.push_back(component);
    return true;
  }
  template <class T>
  static void removeOne(T* component) {
    std::erase(pool<T>().all, component);
  }
  template <class T>
  static void clearByType() {
    pool<T>().all.clear();
  }
  template <class T>
  static int countByType() {  // -1 without a pool
    return pool<T>().maxCount ? int(living<T>().size()) : -1;
  }

 private:
  template <class T>
  struct Pool {
    std::optional<int> maxCount;
    std::vector<Ref<T>> all;
  };
  template <class T>
  static Pool<T>& pool() {
    return the<Pool<T>>();
  }
  template <class T>
  static std::vector<Ref<T>>& living() {
    std::erase_if(pool<T>().all, [](auto& component) { return !component; });
    return pool<T>().all;
  }
};

}  // namespace client
