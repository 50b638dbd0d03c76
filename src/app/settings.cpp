#include "app/settings.h"

#include <fmt/format.h>

#include <fstream>
#include <stdexcept>

#include "app/phone/upload_form.h"
#include "engine/application.h"
#include "engine/number_text.h"
#include "engine/services.h"
#include "engine/trimmed.h"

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
