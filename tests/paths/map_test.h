#pragma once
#include <gtest/gtest.h>

#include "paths/map_data.h"
#include "sample/packages/map_file.h"

// A fresh client that can enter drawn maps.
class MapTest : public testing::Test {
 protected:
  static void enter(const sample::MapPicture& picture) {
    client::MapData::makeCurrent(client::MapData::read(sample::mapFile(picture)));
  }
  engine::Services services;
};
