// The client, with the sample's servers in place of those that neither its settings nor its options name.
#include <optional>

#include "app/phone/upload_form.h"
#include "core/environment/runtime_environment.h"
#include "engine/objects/services.h"
#include "program/options.h"
#include "program/run.h"
#include "sample/servers/sample_servers.h"

using namespace client;

int main(int count, char** arguments) {
  std::optional<SampleServers> servers;
  return runProgram({arguments + 1, arguments + count}, [&](const Options& options) {
    std::string& center = the<RuntimeEnvironment>().centerServerUrl;
    std::string& resources = the<RuntimeEnvironment>().resServerUrl;
    if (!center.empty() && !resources.empty()) return;
    servers.emplace(options.game, options.data, the<SigningSalt>().text);
    if (center.empty()) center = servers->center();
    if (resources.empty()) resources = servers->resources();
  });
}
