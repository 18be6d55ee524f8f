// The hero spins, and at each turn one of his weapons strikes all enemies around him. The spin also shoves them
// outwards, except bosses.
#pragma once
#include "engine/core/table.hpp"
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/player/equipment/player_hands.hpp"
#include "game/player/skills/player_skill_base.hpp"

class AI;
class WarfareMastery_WarWind;

class Skill_WarWind : public PlayerSkillBase {
 public:
  using Hand = WeaponData::Hand;
  static bool HoldsUnspinnable(const PlayerHands& hands);  // whether he holds a weapon that can't be used for the spin
  static std::vector<Hand> StrikingHands(const PlayerHands& hands);

 protected:
  bool QueuesPress() const override { return true; }
  bool RefusesAtOnce(Player& player) override;
  void ActivateInternal(SceneObject& owner, Callback<void()> onSuccess) override;

 private:
  using Strikers = std::vector<Ref<MeleeWeapon>>;  // the weapon that strikes at each turn
  static Strikers TryCollectStrikers(Player& player, size_t turns);

  Task<> Spin(Ref<Player> player, Callback<void()> onSuccess);
  void Strike(Player& player, MeleeWeapon& weapon, const WarfareMastery_WarWind& node, float damageScale);
  static bool StrikeLimbs(const Player& player, MeleeWeapon& weapon, float radius);
  void Throw(const Player& player, float thrownBy, float duration);

  Table<Ref<AI>, float> _thrown;  // enemies struck during this spin, and how far each was shoved
};
