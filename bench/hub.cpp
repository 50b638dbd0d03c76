/*
 * Measures what a notification costs on its way to one command, beside a map from names to
 * functions. Both hold the same 125 names, and both add to walked.
 */
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "bench/bench.h"
#include "core/hub/app_facade.h"

namespace {
using namespace client;

// 64 bits are needed: one round adds 0 to 99,999, which is 4,999,950,000.
int64_t walked = 0;
struct WalkCommand {
  void Execute(const Notification& notification) { walked += notification.body.as<int>(); }
};

const Bench hub{
    "hub", [] {
      constexpr int count = 100'000;
      constexpr auto oneCommand = "sFubenTeamInfo";
      Services services;
      std::unordered_map<std::string, std::vector<std::function<void(const std::string&, int)>>> functions;
      // The callback fills both sides. The notifications are measured first, and functions.at
      // below would throw if it had not run by then.
      the<AppFacade>().registerCommands = [&](AppFacade& facade) {
        // As many names as the client has.
        for (int i = 0; i < 124; ++i) {
          facade.RegisterCommand<WalkCommand>("sFubenTeam" + std::to_string(i));
          functions["sFubenTeam" + std::to_string(i)].push_back([](const std::string&, int body) { walked += body; });
        }
        facade.RegisterCommand<WalkCommand>(oneCommand);
        functions[oneCommand].push_back([](const std::string&, int body) { walked += body; });
      };
      double ours = nanoseconds(count, [] {
        for (int i = 0; i < count; ++i) AppFacade::Instance().SendNotification(oneCommand, i);
      });
      double theirs = nanoseconds(count, [&] {
        for (int i = 0; i < count; ++i) {
          // The name is made anew for each call, as part of the peer's time.
          std::string name = oneCommand;
          for (auto& function : functions.at(name)) function(name, i);
        }
      });
      compare("a notification to one command", ours, "functions by name", theirs);
    }};
}  // namespace
