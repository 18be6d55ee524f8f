// A power on the real hero, by the weapon that carries it, and enemies to try it on.
#pragma once
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "tests/game/enemies/enemy_test.hpp"

class PowerTest : public EnemyTest {
 protected:
  // In the hands of the hero, on such a weapon.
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
  // A hit of the blade in his right hand, with no swing around it.
  static int Strike(AI& enemy, int damage, Tags tags = {DamageType::Strike}) {
    SceneObject& blade = RightHand().Instance()->Object();
    return enemy.Health()->TakeDamage(damage, {&blade, &Hero().Object()}, std::move(tags))->ModifiedDamage;
  }
  static Ref<PairWeaponTracker> Power() { return Hero().Find<PairWeaponTracker>(); }
  static int Lost(const AI& enemy) { return enemy.Health()->MaxValue() - enemy.Health()->Value(); }
  static int Lit() {  // of the first counter of the HUD; none gives -1
    for (const auto& [key, counter] : Mechanics().Counters.All()) return counter.Current;
    return -1;
  }

 private:
  Ptr<WeaponData> _weapon;
};
