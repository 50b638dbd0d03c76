#include "resources/url_manager.h"

#include <gtest/gtest.h>

#include "core/environment/inlay_files.h"
#include "core/environment/runtime_environment.h"
#include "engine/device/application.h"
#include "engine/objects/services.h"

using namespace client;
using namespace engine;

namespace {

TEST(UrlManager, FindsTheNewestCopy) {
  Services services;
  the<Application>().dataFolder = "/app/game.apk";
  the<Application>().writableFolder = "/data";
  the<RuntimeEnvironment>().checkVersion = true;
  the<InlayFiles>() = {{"effects/hit.ab"}, true};
  EXPECT_EQ(UrlManager::ModelPath("hit", "effects"), "jar:file:///app/game.apk!/assets/vhResources/effects/hit.ab");
  EXPECT_EQ(UrlManager::GetAudioPath("7"), "file:///data/vhResources/artresources/audio/7.ab");
}

}  // namespace
