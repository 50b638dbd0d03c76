/*
 * Copies an automatic route and registers it for scripts.
 */
#include "records/role/auto_route_vo.h"

#include "engine/classes/class.h"

namespace client {

std::shared_ptr<AutoRouteVO> AutoRouteVO::Clone() const {
  auto copy = std::make_shared<AutoRouteVO>(*this);
  // The copy constructor has taken the callback along, so it is emptied here; otherwise reaching
  // the goal of the copy could run the original's callback as well.
  copy->onReachCall = {};
  return copy;
}

void describe(Class<AutoRouteVO> c) {
  c.constructor<>()
      .method<&AutoRouteVO::Clone>("Clone")
      .field<&AutoRouteVO::sceneId>("sceneId")
      .field<&AutoRouteVO::thingId>("thingId")
      .field<&AutoRouteVO::absolute>("absolute")
      .field<&AutoRouteVO::exitId>("exitId")
      .field<&AutoRouteVO::skillId>("skillId")
      .field<&AutoRouteVO::action>("action")
      .field<&AutoRouteVO::type>("type")
      .field<&AutoRouteVO::onReachCall>("onReachCall");
}

}  // namespace client
