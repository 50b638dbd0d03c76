#include "program/settings.h"

#include <fmt/format.h>

#include <fstream>
#include <stdexcept>

#include "app/boot/server_groups.h"
#include "app/phone/upload_form.h"
#include "core/environment/runtime_environment.h"
#include "engine/device/application.h"
#include "engine/objects/services.h"
#include "engine/texts/number_text.h"
#include "engine/texts/trimmed.h"
#include "engine/values/enum_names.h"

namespace client {
namespace {

using engine::Application;
using engine::Orientation;
using engine::Platform;
using engine::Reachability;
using engine::trimmed;

template <class T>
const std::map<std::string_view, T> words;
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

bool convert(std::string_view text, std::string& value) {
  value = text;
  return true;
}
bool convert(std::string_view text, bool& value) {
  value = text == "yes";
  return value || text == "no";
}
bool convert(std::string_view text, ServerType& value) {
  auto named = engine::enumNamed<ServerType>(text);
  value = named.value_or(value);
  return named.has_value();
}
bool convert(std::string_view text, int& value) {
  auto number = engine::numberIn<int>(text);
  value = number.value_or(value);
  return number.has_value();
}
template <class Word>
bool convert(std::string_view text, Word& value) {
  auto found = words<Word>.find(text);
  if (found == words<Word>.end()) return false;
  value = found->second;
  return true;
}

// Sets a member of a service; false when the text is no value for it.
using Place = bool (*)(std::string_view text);
template <class Service, class Value>
Service serviceWith(Value Service::*);
template <auto member>
bool set(std::string_view text) {
  return convert(text, engine::the<decltype(serviceWith(member))>().*member);
}

// The center server and, behind a comma, the resource server when that is another one.
template <ServerType type>
bool setHosts(std::string_view text) {
  size_t comma = text.find(',');
  std::string center(trimmed(text.substr(0, comma)));
  std::string same = type == ServerType::外网正式 ? "cdn-" + center : center;
  engine::the<ServerGroups>().hosts[size_t(type)] = {
      center, comma == text.npos ? same : std::string(trimmed(text.substr(comma + 1)))};
  return !center.empty();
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
    {"orientation", set<&Application::orientation>},
    {"center server", set<&RuntimeEnvironment::centerServerUrl>},
    {"resource server", set<&RuntimeEnvironment::resServerUrl>},
    {"check versions", set<&RuntimeEnvironment::checkVersion>},
    {"sdk", set<&RuntimeEnvironment::sdkName>},
    {"channel", set<&RuntimeEnvironment::channel>},
    {"market", set<&RuntimeEnvironment::market>},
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

Settings Settings::read(const std::filesystem::path& file) {
  std::ifstream stream(file);
  if (!stream) throw std::runtime_error(fmt::format("The settings {} can't be read", file.string()));
  Settings settings;
  std::string line;
  for (int number = 1; std::getline(stream, line); ++number) {
    size_t comment = line.starts_with('#') ? 0 : line.find(" #");  // a secret may hold any character
    std::string_view text = trimmed(std::string_view(line).substr(0, comment));
    if (text.empty()) continue;
    size_t equals = text.find('=');
    std::string name(trimmed(text.substr(0, equals)));
    if (equals == std::string_view::npos || !places.contains(name)) {
      throw std::runtime_error(fmt::format("{}:{}: \"{}\" is no setting", file.string(), number, text));
    }
    settings.values_[name] = trimmed(text.substr(equals + 1));
  }
  return settings;
}

void Settings::apply() const {
  for (auto& [name, value] : values_) {
    if (!places.at(name)(value)) {
      throw std::runtime_error(fmt::format("The setting \"{}\" can't be \"{}\"", name, value));
    }
  }
}

}  // namespace client
