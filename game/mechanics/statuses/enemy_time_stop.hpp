// Stops an enemy in time, tinted, in the middle of what it does. Neither the big nor the bosses can be stopped.
#pragma once
#include "game/mechanics/statuses/enemy_status.hpp"
#include "game/mechanics/statuses/enemy_tint.hpp"

class EnemyTimeStop : public EnemyStatus<std::monostate> {
 public:
  static bool CanStop(Ref<AI> enemy);
  static bool IsStopped(Ref<AI> enemy);
  // The first key gives the tint. An enemy that sees and has no target takes the hunter for it.
  static bool TryStop(Ref<AI> enemy, Name key, Color tint, Ref<SceneObject> hunter = nullptr);
  static void Release(Ref<AI> enemy, Name key);

  void OnFrame() override;

 private:
  void Hold(AI& enemy, bool isHeld) override;
  void Ended() override { _tint.Clear(); }

  EnemyTint _tint;
};
