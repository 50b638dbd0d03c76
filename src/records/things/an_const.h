#pragma once

namespace client {

// The actions of a model, as its animator knows them.
struct AnConst {
  static constexpr int Wait = 0;
  static constexpr int Walk = 1;
  static constexpr int Attack = 2;
  static constexpr int Injury = 3;
  static constexpr int Dead = 4;
  static constexpr int Jump = 5;
  static constexpr int Rush = 6;
  static constexpr int Collect = 7;
  static constexpr int Show = 8;
  static constexpr int Sit = 9;
  static constexpr int Cry = 10;
};

}  // namespace client
