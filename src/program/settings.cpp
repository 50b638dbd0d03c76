#include "program/settings.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <concepts>
#include <fstream>
#include <stdexcept>
#include <vector>

#include "app/boot/server_groups.h"
#include "app/phone/upload_form.h"
#include "core/environment/runtime_environment.h"
#include "engine/device/application.h"
#include "engine/objects/services.h"
#include "engine/texts/byte_order_mark.h"
#include "engine/texts/number_text.h"
#include "engine/texts/trimmed.h"
#include "engine/values/enum_names.h"
#include "program/stand_in_phone.h"

namespace client {
namespace {

template <class T>
constexpr auto words = nullptr;  // a type that `convert` doesn't know has none, and doesn't compile
template <>
const std::map<std::string_view, Platform> words<Platform>{{"android", Platform::android},
                                                           {"ios", Platform::ios},
                                                           {"desktop", Platform::desktop},
                                                           {"editor", Platform::editor}};
template <>
const std::map<std::string_view, Reachability> words<Reachability>{
    {"none", Reachability::none}, {"carrier", Reachability::carrier}, {"local", Reachability::local}};
template <>
const std::map<std::string_view, Orientation> words<Orientation>{
    {"portrait", Orientation::Portrait},
    {"portrait upside down", Orientation::PortraitUpsideDown},
    {"landscape left", Orientation::LandscapeLeft},
    {"landscape right", Orientation::LandscapeRight}};
template <>
const std::map<std::string_view, bool> words<bool>{{"yes", true}, {"no", false}};

[[noreturn]] void refuse(const auto& allowed) {
  throw std::invalid_argument(fmt::format("one of {}", fmt::join(allowed, ", ")));
}

// These throw std::invalid_argument with what is allowed.
void convert(std::string_view text, std::derived_from<std::string> auto& value) { value = text; }
void convert(std::string_view text, ServerType& value) {
  if (auto named = enumNamed<ServerType>(text)) return void(value = *named);
  std::vector<std::string_view> allowed;
  for (auto& constant : enumConstants<ServerType>()) allowed.push_back(constant.name);
  refuse(allowed);
}
void convert(std::string_view text, int& value) {
  auto number = numberIn<int>(text);
  if (!number) throw std::invalid_argument("a whole number");
  value = *number;
}
template <class Word>
void convert(std::string_view text, Word& value) {
  std::vector<std::string_view> allowed;
  for (auto& [word, meaning] : words<Word>) {
    if (word == text) return void(value = meaning);
    allowed.push_back(word);
  }
  refuse(allowed);
}

// Sets a member of a service.
using Place = void (*)(std::string_view text);
template <class Service, class Value>
Service serviceWith(Value Service::*);
template <auto member>
void set(std::string_view text) {
  convert(text, the<decltype(serviceWith(member))>().*member);
}

// The center server and, behind a comma, the resource server when that is another one.
template <ServerType type>
void setHosts(std::string_view text) {
  size_t comma = text.find(',');
  std::string center(trimmed(text.substr(0, comma)));
  if (center.empty()) throw std::invalid_argument("an address, or two with a comma between them");
  std::string same = type == ServerType::外网正式 ? "cdn-" + center : center;
  the<ServerGroups>().hosts[size_t(type)] = {center,
                                             comma == text.npos ? same : std::string(trimmed(text.substr(comma + 1)))};
}

const std::map<std::string_view, Place> places{
    {"version", set<&Application::version>},
    {"identifier", set<&Application::identifier>},
    {"platform", set<&Application::platform>},
    {"network", set<&Application::reachability>},
    {"device id", set<&Application::deviceId>},
    {"device model", set<&Application::deviceModel>},
    {"hardware address", set<&Application::hardwareAddress>},
    {"memory", set<&Application::systemMemory>},
    {"screen width", set<&Application::screenWidth>},
    {"screen height", set<&Application::screenHeight>},
    {"microphone", set<&Application::microphone>},
    {"orientation", set<&Application::orientation>},
    {"center server", set<&RuntimeEnvironment::centerServerUrl>},
    {"resource server", set<&RuntimeEnvironment::resServerUrl>},
    {"check versions", set<&RuntimeEnvironment::checkVersion>},
    {"sdk", set<&RuntimeEnvironment::sdkName>},
    {"channel", set<&RuntimeEnvironment::channel>},
    {"market", set<&RuntimeEnvironment::market>},
    {"login answer", set<&StandInPhone::loginAnswer>},
    {"payment answer", set<&StandInPhone::paymentAnswer>},
    {"center server group", set<&ServerGroups::centerServerType>},
    {"resource server group", set<&ServerGroups::resServerType>},
    {"servers of 内网", setHosts<ServerType::内网>},
    {"servers of 外网测试", setHosts<ServerType::外网测试>},
    {"servers of 外网正式", setHosts<ServerType::外网正式>},
    {"servers of 繁体外测服", setHosts<ServerType::繁体外测服>},
    {"servers of Varnholt新服", setHosts<ServerType::Varnholt新服>},
    {"servers of 繁体正式服", setHosts<ServerType::繁体正式服>},
    {"servers of 繁体新正式服", setHosts<ServerType::繁体新正式服>},
    {"servers of kwb繁体正式服", setHosts<ServerType::kwb繁体正式服>},
    {"signing salt", set<&SigningSalt::text>},  // secret, shared with the center server
};

}  // namespace

void applySettings(const std::filesystem::path& file) {
  std::ifstream stream(file);
  if (!stream) throw std::runtime_error(fmt::format("The settings {} can't be read", file.string()));
  std::string line;
  for (int number = 1; std::getline(stream, line); ++number) {
    line = withoutByteOrderMark(line);
    size_t comment = line.starts_with('#') ? 0 : line.find(" #");  // a secret may hold any character
    std::string_view text = trimmed(std::string_view(line).substr(0, comment));
    if (text.empty()) continue;
    const std::string where = fmt::format("{}:{}", file.string(), number);
    size_t equals = text.find('=');
    std::string_view name = trimmed(text.substr(0, equals));
    if (!places.contains(name)) {
      throw std::runtime_error(fmt::format("{}: \"{}\" is no setting; docs/your-game.md lists them", where, name));
    }
    if (equals == text.npos) throw std::runtime_error(fmt::format("{}: \"{}\" needs = and a value", where, name));
    std::string value(trimmed(text.substr(equals + 1)));
    if (name == "microphone") value = file.parent_path() / value;
    try {
      places.at(name)(value);
    } catch (const std::invalid_argument& allowed) {
      throw std::runtime_error(fmt::format("{}: \"{}\" can't be \"{}\", only {}", where, name, value, allowed.what()));
    }
  }
}

}  // namespace client
