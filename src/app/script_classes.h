#pragma once

namespace client {

// Tells the script host which classes the scripts see, where and when.
void listScriptClasses();

}  // namespace client
