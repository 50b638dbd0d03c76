#include "app/phone/server_flag.h"

#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "engine/device/client_files.h"
#include "engine/objects/services.h"
#include "engine/texts/byte_order_mark.h"

namespace client {
namespace {

std::string file() { return the<ResourceCommon>().persistentDataPath() + "/server.data"; }

std::string firstLine() {
  try {
    std::string text = withoutByteOrderMark(ClientFiles().read(file()));
    return text.substr(0, text.find_first_of("\r\n"));
  } catch (const std::exception&) {  // never written, or unreadable
    return {};
  }
}

}  // namespace

void ServerFlag::writeServerSignToLog() {
  ClientFiles().write(file(), std::string(byteOrderMark) + the<RuntimeEnvironment>().flag + "\n");
}

std::string ServerFlag::serverSign() {
  std::string stored = firstLine();
  return stored.empty() ? the<RuntimeEnvironment>().flag : stored;
}

void ServerFlag::RemoveServerLog() { ClientFiles().remove(file()); }

}  // namespace client
