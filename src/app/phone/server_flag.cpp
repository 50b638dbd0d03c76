#include "app/phone/server_flag.h"

#include <filesystem>

#include "core/environment/client_file.h"
#include "core/environment/resource_common.h"
#include "core/environment/runtime_environment.h"
#include "engine/files/files.h"
#include "engine/objects/services.h"
#include "engine/texts/byte_order_mark.h"

namespace client {
namespace {

std::filesystem::path file() { return clientFile(the<ResourceCommon>().persistentDataPath() + "/server.data"); }

std::string firstLine() {
  try {
    std::string text = withoutByteOrderMark(readFile(file()));
    return text.substr(0, text.find_first_of("\r\n"));
  } catch (const std::exception&) {  // never written, or unreadable
    return {};
  }
}

}  // namespace

void ServerFlag::writeServerSignToLog() {
  writeFile(file(), std::string(byteOrderMark) + the<RuntimeEnvironment>().flag + "\n");
}

std::string ServerFlag::serverSign() {
  std::string stored = firstLine();
  return stored.empty() ? the<RuntimeEnvironment>().flag : stored;
}

void ServerFlag::RemoveServerLog() { std::filesystem::remove(file()); }

}  // namespace client
