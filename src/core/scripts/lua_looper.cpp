#include "core/scripts/lua_looper.h"

#include <algorithm>

#include "core/hub/app_facade.h"
#include "engine/classes/class.h"
#include "engine/log.h"

namespace client {

LuaLooper* LuaLooper::Instance() { return AppFacade::Instance().GetManager<LuaLooper>(); }

void LuaLooper::remove(const Job& job) {
  cancelCall(job);
  for (auto* jobs : {&frames_, &lateFrames_, &steps_}) std::replace(jobs->begin(), jobs->end(), job, Job());
}

void LuaLooper::runAll(std::vector<Job>& jobs) {
  for (size_t i = 0, count = jobs.size(); i < count; ++i) {  // those added meanwhile wait
    Job job = jobs[i];
    guarded("A script's own loop", [&] { job(); });
  }
  std::erase_if(jobs, [](const Job& job) { return !job; });
}

void describe(Class<LuaLooper> c) {
  c.base<Component>()
      .classProperty<&LuaLooper::Instance>("Instance")
      .method<&LuaLooper::eachFrame>("eachFrame")
      .method<&LuaLooper::eachLateFrame>("eachLateFrame")
      .method<&LuaLooper::eachStep>("eachStep")
      .method<&LuaLooper::remove>("remove");
}

}  // namespace client
