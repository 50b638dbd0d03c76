#pragma once
#include <concepts>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scenes/node.h"
#include "engine/scenes/template_asset.h"
#include "engine/values/value.h"

namespace client {

// Small services, most of them for the scripts.
struct Util {
  // ---- network and device

  static std::string GetIPAddress(const std::string& hostname, const std::string& address);  // `address` if not found
  static std::string GetMacAdress();
  static std::string AppContentPath();  // of the files inside the application package

  // ---- values

  static int Int(const Value& value);  // to the nearest, halves to even
  static int64_t Long(const Value& value);
  static float Float(const Value& value);  // with two decimals
  static int Random(int min, int max);     // below `max`
  static float Random(float min, float max);
  static std::string Uid(const std::string& uid);  // the part behind the last "_"
  static int64_t GetTime();                        // milliseconds since 1970
  static std::string md5(const std::string& text);
  static std::string md5file(const std::string& file);  // throws when the file can't be read or scripts may not read it
  using Dictionary = std::map<std::string, std::string>;
  // Entries of `dic1` stay when `dic2` has the same names.
  static Dictionary MergeDic(Dictionary dic1, const Dictionary& dic2);

  // ---- nodes and components: null when there is no such node or component

  static Node* Child(const Node* node, const std::string& subnode) { return node ? node->child(subnode) : nullptr; }
  static Node* Peer(const Node* node, const std::string& subnode) {
    return node ? Child(node->parent(), subnode) : nullptr;
  }
  static void ClearChild(const Node* node);
  static TemplateAsset* LoadPrefab(const std::string& name);  // a built-in one
  static Component* AddComponent(Node* node, const std::string& assembly, const std::string& className);
  template <std::derived_from<Component> T>
  static T* Add(Node* node) {  // replaces all components of this class that the node has
    if (!node) return nullptr;
    std::vector<Component*> old;
    for (auto& component : node->components()) {
      if (dynamic_cast<T*>(component.get())) old.push_back(component.get());
    }
    for (Component* component : old) component->destroy();
    return &node->add<T>();
  }
  template <class T>
  static T* Get(const Node* node, const std::string& subnode) {
    Node* child = Child(node, subnode);
    return child ? child->get<T>() : nullptr;
  }

  // ---- the running client

  static void ClearMemory();  // frees what neither scripts nor client code use
  static void Log(const std::string& text);
  static void LogWarning(const std::string& text);
  static void LogError(const std::string& text);
};
void describe(Class<Util> c);  // ui/widget_helpers.h adds the functions for widgets

}  // namespace client
