// The real hero, whose weapon can be given the power that is tested, and enemies to try it on.
#pragma once
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "tests/game/enemies/enemy_test.hpp"

class PowerTest : public EnemyTest {
 protected:
  // Puts the power on the weapon, and the weapon into the hero's hand.
  void Wield(UniqueMechanic& mechanic, std::string_view item = "Item-Xiphos") {
    _weapon = Load<WeaponData>(item);
    Configure(*_weapon, R"({"uniqueMechanics": ["0"]})", {&mechanic});
    Wear(item);
    Step(0.3);
  }
  template <class Mechanic> Ptr<Mechanic> Wield(std::string_view item = "Item-Xiphos") {
    const auto mechanic = Assets::Create<Mechanic>("power");
    Wield(*mechanic, item);
    return mechanic;
  }
  void TearDown() override {
    if (_weapon) Configure(*_weapon, R"({"uniqueMechanics": []})");
    EnemyTest::TearDown();
  }

  static PlayerUniqueMechanics& Mechanics() { return Hero().UniqueMechanics(); }
  static PlayerEquipmentSlot& RightHand() { return Hero().Equipment().RightArm(); }
  static Ref<PairWeaponTracker> Tracker(const UniqueMechanic& mechanic) {
    return MechanicTracker::FindRunning<PairWeaponTracker>(Hero().Object(), &mechanic);
  }
  static bool StepUntilFree() {
    return StepUntil([] { return Playing().starts_with("Movement"); }, 5);
  }
  void Swing(ControlId attack) {
    Tap(attack);
    EXPECT_TRUE(StepUntilFree());
  }
  // Hits the enemy with the blade in the hero's right hand, without a swing.
  static int Strike(AI& enemy, int damage, Tags tags = {DamageType::Strike}) {
    SceneObject& blade = RightHand().Instance()->Object();
    return enemy.Health()->TakeDamage(damage, {&blade, &Hero().Object()}, std::move(tags))->ModifiedDamage;
  }
  static Ref<PairWeaponTracker> Power() { return Hero().Find<PairWeaponTracker>(); }
  static int Lost(const AI& enemy) { return enemy.Health()->MaxValue() - enemy.Health()->Value(); }
  static int Lit() {  // the value of the HUD's first counter, or -1 if there is none
    for (const auto& [key, counter] : Mechanics().Counters.All()) return counter.Current;
    return -1;
  }

 private:
  Ptr<WeaponData> _weapon;
};
