#include "ui/skin/my_ui_settings.h"

#include "resources/resource_manager.h"

namespace client {

MyUISettings::MyUISettings() { the<ResourceRestart>().after += Callback<void()>::to<&MyUISettings::loadAnew>(this); }

void MyUISettings::LoadCommonRes() {
  askedFor_ = true;
  load("heiti_font", ResourceType::UIFont, HeitiFont);
  load("common", ResourceType::Atlas, commonAtlas);
  load("iconantlas1", ResourceType::Atlas, atlas);
  load("iconantlas2", ResourceType::Atlas, atlas2);
  load("number", ResourceType::Atlas, number);
  load("mainview", ResourceType::Atlas, mainAtls);
}

template <class T>
void MyUISettings::load(const std::string& name, ResourceType type, Ref<T>& place) {
  if (place || !onTheirWay_.insert(name).second) return;
  auto arrived = [this, name, &place](const std::string&, Asset* asset) {
    onTheirWay_.erase(name);
    place = dynamic_cast<T*>(asset);
  };
  auto failed = [this, name](const std::string&) { onTheirWay_.erase(name); };
  ResourceManager::Instance().Load(name, type, {this, arrived}, {this, failed});
}

void MyUISettings::loadAnew() {
  HeitiFont = nullptr;
  for (auto* each : {&commonAtlas, &atlas, &atlas2, &number, &mainAtls}) *each = nullptr;
  onTheirWay_.clear();
  if (askedFor_) LoadCommonRes();
}

Atlas* MyUISettings::atlasWith(std::string_view spriteName, std::initializer_list<Ref<Atlas>> order) {
  for (auto& each : order) {
    if (each && each->find(spriteName)) return each.get();
  }
  return nullptr;
}

}  // namespace client
