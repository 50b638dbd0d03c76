#pragma once

namespace client {

void addAppClasses();

}  // namespace client
