// What the whole parade armour does in a fight.
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/player/defence/block_tags.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
class Parade : public PowerTest {
 protected:
  void TearDown() override {
    TakeOff();
    PowerTest::TearDown();
  }
  void Carry(std::string_view power) {
    _power = Load<UniqueMechanic>(power);
    Mechanics().Register(*_power);
    Step(0.2);  // until the hero's stats have changed
    Hero().Health()->SetMaxValue(10000);
    Hero().Health()->Restore();
  }
  void TakeOff() {
    if (_power) Mechanics().Unregister(*std::exchange(_power, nullptr));
  }
  static int Struck(AI& by, int damage, Tags tags = {DamageType::Strike}) {
    const int before = Hero().Health()->Value();
    Hero().Health()->TakeDamage(damage, {&by.Object(), &by.Object()}, std::move(tags));
    return before - Hero().Health()->Value();
  }

 private:
  Ptr<UniqueMechanic> _power;
};

TEST_F(Parade, AStreakOfBlowsSetsTheHeroAndHisEnemiesOnFire) {
  Carry("Parade-Aristeia");
  AI& pan = Statue("Enemy-SatyrBrute", {0, 0, 3});
  AI& silen = Statue("Enemy-SatyrBrute", {2, 0, 3});
  const MechanicScaler& damage = Hero().Stats().DamageDealtScaler;
  ADot& panBurns = pan.Implementation(IFlammable{});
  auto strike = [&](AI& enemy, Tags tags = {DamageType::Strike}) { Hit(enemy, 1, Hero().Object(), std::move(tags)); };
  auto igniteWith = [&](int blows) {
    for (int i = 0; i < blows; ++i) {
      strike(pan);
      Step();
    }
  };
  strike(pan);
  strike(pan);
  strike(silen);
  strike(silen, {ThornsTag{}});
  EXPECT_EQ(Lit(), 2) << "each enemy counts once a frame";
  Struck(pan, 10, {AttackBlockedEventTag{}});
  EXPECT_EQ(Lit(), 2);
  Struck(pan, 10);
  EXPECT_EQ(Lit(), 0);
  Step();

  igniteWith(4);
  EXPECT_EQ(damage.Count(), 0);
  ADot& heroBurns = Hero().Implementation(IFlammable{});
  static_cast<ElementalDotBase&>(heroBurns).ElementalHpBase()->SetValue(1);
  ASSERT_TRUE(heroBurns.TryStart(0, 0, 30));
  igniteWith(1);
  EXPECT_FLOAT_EQ(damage.Multiplier(), 1.2f);
  EXPECT_TRUE(panBurns.IsActive()) << "his blow lit it";
  EXPECT_FALSE(heroBurns.IsActive());
  EXPECT_EQ(Struck(pan, 50, {DamageType::Fire}), 0);
  EXPECT_FLOAT_EQ(Hero().Stats().ResistOf(DamageType::Fire), 1);
  EXPECT_FLOAT_EQ(damage.Multiplier(), 1.2f);

  ADot& wet = Hero().Implementation(IWet{});
  static_cast<ElementalDotBase&>(wet).ElementalHpBase()->SetValue(0);
  ASSERT_TRUE(wet.TryStart(0, 0, 1));
  EXPECT_EQ(damage.Count(), 0);
  EXPECT_EQ(Lit(), 0);
  Step(1.5);
  igniteWith(5);
  EXPECT_EQ(damage.Count(), 1);
  Struck(pan, 10);
  EXPECT_EQ(damage.Count(), 0);

  igniteWith(5);
  EXPECT_EQ(heroBurns.Immunities.Count(), 1);
  TakeOff();
  EXPECT_EQ(heroBurns.Immunities.Count(), 0);
  EXPECT_EQ(damage.Count(), 0);
  EXPECT_EQ(Lit(), -1);
}

TEST_F(Parade, TheRadiantArmourSoftensTheFirstSwingAfterARest) {
  Carry("Parade-RadiantArmour");
  AI& pan = Statue("Enemy-Satyr", {0, 0, 3});
  AI& silen = Statue("Enemy-Satyr", {2, 0, 3});
  const Tags fire{DamageType::Fire};
  EXPECT_EQ(Struck(pan, 20, {DamageType::Fire, AttackBlockedEventTag{}}), 20);
  EXPECT_EQ(Struck(pan, 20, fire), 10);
  EXPECT_EQ(Struck(pan, 3, fire), 2) << "of the same swing";
  EXPECT_EQ(Struck(silen, 20, fire), 20);
  Step(4.9);
  EXPECT_EQ(Struck(pan, 20, fire), 20);
  Step(4.9);
  EXPECT_EQ(Struck(pan, 20, fire), 20) << "that one spoilt the rest";
  Step(5.1);
  EXPECT_EQ(Struck(pan, 20, fire), 10);
}
}  // namespace
