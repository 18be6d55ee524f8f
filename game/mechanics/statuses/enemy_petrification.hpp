// Turns an enemy to stone for some seconds, without emptying its PetrificationHealth first. Big enemies and bosses are
// immune.
#pragma once
#include "game/mechanics/statuses/enemy_status.hpp"

class IDamager;

// The petrification itself belongs to the character (`IPetrifiable`). If a blow breaks the stone, all keys end.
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
