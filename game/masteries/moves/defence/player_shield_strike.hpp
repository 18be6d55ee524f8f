// Rewards for light swings of the shield. An "answer", the counter-attack right after a block, restores mana and
// health. The last swing of a combo breaks guards.
#pragma once
#include "game/combat/weapons/weapon.hpp"
#include "game/mechanics/i_unique_mechanic.hpp"
#include "game/mechanics/indicators/mechanic_icon.hpp"

class AI;
class DefenseMasteryData;
class Player;
class PlayerAttackStart;

// Also the source of the HUD's pip that shows whether the next answer is rewarded. Its icon is the shield in hand.
class PlayerShieldStrike : public Component, public IUniqueMechanic, public IMechanicIconSource {
 public:
  static constexpr std::string_view AnswerPipKey = "defense-shield-answer";

  bool IsAnswerReady() const;
  void Refresh();  // ends the cooldown of the answer at once

  MechanicIcon Icon() const override { return {.Item = _shownShield}; }
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void OnAttackStarting(PlayerAttackStart& start) const;
  void OnHit(const Weapon::HitArgs& hit);
  void PayAnswer(const DefenseMasteryData& defense, Health& enemy);
  static void ShowBreach(const DefenseMasteryData& defense, AI& enemy);
  void RefreshPips();

  Ref<Player> _player;
  Ref<WeaponData> _shownShield;
  double _answerReadyAt = -Infinity, _nextRefresh = 0;
};
