// Turns an enemy to stone for some seconds, at once: no bar has to be filled. The big and the bosses stay flesh.
#pragma once
#include "game/mechanics/statuses/enemy_status.hpp"

class IDamager;

// The stone itself is the character's own status. A blow that breaks it ends this too.
class EnemyPetrification : public EnemyStatus<std::monostate> {
 public:
  static bool CanPetrify(Ref<AI> enemy, bool evenLying = false);
  static bool TryPetrify(Ref<AI> enemy, Name key, float seconds, IDamager* damager, bool evenLying = false);
  static void End(Ref<AI> enemy, Name key);
  static bool IsStoneOf(Ref<AI> enemy, Name key);

  void OnCreated() override;
  void OnFrame() override { GoesOn(); }

 private:
  void Hold(AI& enemy, bool isHeld) override;
};
