// Stops an enemy in time, tinted, in the middle of what it does. Big enemies and bosses can't be stopped.
#pragma once
#include "game/mechanics/statuses/enemy_status.hpp"
#include "game/mechanics/statuses/enemy_tint.hpp"

class EnemyTimeStop : public EnemyStatus<std::monostate> {
 public:
  static bool CanStop(Ref<AI> enemy);
  static bool IsStopped(Ref<AI> enemy);
  // The tint of the first key is shown. If the enemy isn't blind and has no target, `hunter` becomes its target.
  static bool TryStop(Ref<AI> enemy, Name key, Color tint, Ref<SceneObject> hunter = nullptr);
  static void Release(Ref<AI> enemy, Name key);

  void OnFrame() override;

 private:
  void Hold(AI& enemy, bool isHeld) override;
  void Ended() override { _tint.Clear(); }

  EnemyTint _tint;
};
