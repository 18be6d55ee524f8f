// The general's sweep: a hero who wears all of the general's things holds the sword in one hand, and fights as the
// general did.
#include "game/combat/weapons/weapon_attack_set.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"

namespace {
class UM_BlackLaurel_GeneralsSweep : public HoplitePower<class GeneralsSweepTracker> {
 public:
  Ptr<WeaponData> Sword;
  WeaponAttackSet Attacks;

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> HeroAnimationStates() const override {
    std::vector<Name> states;
    for (const auto type : {WeaponData::AttackType::Light, WeaponData::AttackType::Heavy})
      std::ranges::copy(Attacks.Animations(type), std::back_inserter(states));
    return states;
  }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line("black-laurel-generals-sweep")}; }
  void Describe(Fields& f) override {
    f("sword", Sword, Fill::Required);
    f("attacks", Attacks);
  }
};

class GeneralsSweepTracker : public HopliteMechanicTrackerOf<UM_BlackLaurel_GeneralsSweep> {
  void Begin() override {
    const Ref<WeaponData> sword = Data().Sword;
    Enter(Player().Attacker().AttackSetOverrides, sword, Data().Attacks);
    if (AddUnique(Player().Equipment().OneHandedGrips, sword))
      OnEnd([this, sword] { std::erase(Player().Equipment().OneHandedGrips, sword); });
  }
};
}  // namespace
REGISTER_TYPE(UM_BlackLaurel_GeneralsSweep);
