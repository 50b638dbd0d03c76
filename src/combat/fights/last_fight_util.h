#pragma once

namespace client {

class ThingPlayer;

// The slow motion after the own role's killing blow: the<LastFightUtil>(). Ticks keep their pace meanwhile.
class LastFightUtil {
 public:
  static constexpr float SlowTime = 0.1f;

  // Both slow the game down for 30 ticks.
  void showLastFightSlowly(float timeScale);
  static void AttackAtKeyPoint(const ThingPlayer* target);

  static void reback();  // to normal speed
  static void rebackSoon();
  static void showLastFight(const ThingPlayer& target);  // puts a LastEffect where the target stands

  bool isRunning = false;

 private:
  static void onDelayDestory();
};

}  // namespace client
