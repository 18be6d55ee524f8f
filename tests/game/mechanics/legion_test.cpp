// The legion's armour and shield, piece by piece.
#include "game/combat/damage/hit_tags.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
class Legion : public PowerTest {
 protected:
  void SetUp() override {
    PowerTest::SetUp();
    _foe = &Scenes::Active().Create("foe");
    _foe->Tf().SetPosition({0, 0, 2});
  }
  static void PutOn(std::string_view item) {
    Wear(item);
    Toughen();
  }
  static void Toughen() {
    Step(0.2);  // until the hero's stats fit his gear
    Hero().Health()->SetMaxValue(10000);
    Hero().Health()->Restore();
  }
  // Returns what the hero loses to a blow of fire, against which the legion's pieces have no armour value.
  int Strike(int damage, Tags tags = {}) {
    const int before = Hero().Health()->Value();
    tags.Add(DamageType::Fire);
    Hero().Health()->TakeDamage(damage, {_foe, _foe}, std::move(tags));
    return before - Hero().Health()->Value();
  }
  int StrikeInAFrame(int damage, Tags tags = {}) {
    Step();
    return Strike(damage, std::move(tags));
  }
  static bool Rests(std::string_view power) { return Mechanics().Cooldowns.IsActive(Load<UniqueMechanic>(power)); }

 private:
  Ref<SceneObject> _foe;
};

TEST_F(Legion, EachBlowClosesAPlateOfTheLoricaAndTimeOpensThem) {
  PutOn("Item-Lorica");
  EXPECT_EQ(StrikeInAFrame(100), 100);
  EXPECT_EQ(Strike(100), 100) << "it belongs to the same swing";
  EXPECT_EQ(Lit(), 1);
  EXPECT_EQ(StrikeInAFrame(100, {AttackBlockedEventTag{}}), 94);
  EXPECT_EQ(Lit(), 1) << "a blocked one closes nothing";
  EXPECT_EQ(StrikeInAFrame(100), 94);
  EXPECT_EQ(StrikeInAFrame(100), 88);
  EXPECT_EQ(StrikeInAFrame(100), 82);
  EXPECT_EQ(StrikeInAFrame(100), 82);
  Step(3.8);
  EXPECT_EQ(Lit(), 3);
  Step(0.4);
  EXPECT_EQ(Lit(), 2);
  Step(2);
  EXPECT_EQ(Lit(), 1);
}

TEST_F(Legion, ThePlatesSoftenABlowBeforeOtherPowers) {
  PutOn("Item-Lorica");
  const auto radiant = Load<UniqueMechanic>("Parade-RadiantArmour");
  Mechanics().Register(*radiant);
  Toughen();
  for (int i = 0; i < 3; ++i) StrikeInAFrame(100);
  Step(5.1);
  EXPECT_EQ(Strike(6), 2) << "two plates leave 5, and half of that is 2; the other way round it would be 3";
  Mechanics().Unregister(*radiant);
}

TEST_F(Legion, ThePlatesOfTheWholeKitComeBeforeItsTriarii) {
  for (const std::string_view piece : {"Item-LegionHelmet", "Item-Lorica", "Item-Scutum"}) Wear(piece);
  for (const bool isLoaded : {false, true}) {
    SCOPED_TRACE(isLoaded);
    if (isLoaded) SpawnHero();
    Toughen();
    Hero().Health()->SetValue(3010);
    for (int plate = 0; plate < 3; ++plate) StrikeInAFrame(50);
    ASSERT_EQ(Hero().Stats().StaminaPriceScaler(StaminaAction::Block).Count(), 1);
    EXPECT_EQ(StrikeInAFrame(3), 1) << "three plates leave 2, and half of that is 1; the other way round it would be 2";
  }
}

TEST_F(Legion, TheTriariiComeOnceWhenABlowLeavesLittleOfTheHero) {
  PutOn("Item-Scutum");
  const auto power = Load<UniqueMechanic>("Legion-ToTheTriarii");
  Mechanics().Register(*power);
  Toughen();
  const auto& price = Hero().Stats().StaminaPriceScaler(StaminaAction::Block);
  Hero().Stamina().SetValue(1);
  Hero().Health()->SetValue(3010);
  Strike(50, {FallDamageTag{}});
  EXPECT_FALSE(Rests("Legion-ToTheTriarii")) << "no enemy did that";
  StrikeInAFrame(50);
  EXPECT_TRUE(Rests("Legion-ToTheTriarii"));
  EXPECT_EQ(Hero().Stamina().Value(), Hero().Stamina().MaxValue());
  EXPECT_FLOAT_EQ(price.Multiplier(), 0.5f);
  EXPECT_EQ(StrikeInAFrame(7), 4);
  EXPECT_EQ(StrikeInAFrame(5), 2);
  Step(6);
  EXPECT_FLOAT_EQ(price.Multiplier(), 1);
  EXPECT_EQ(StrikeInAFrame(7), 7);

  Hero().Health()->Restore();
  Hero().Health()->SetValue(3010);
  StrikeInAFrame(50);
  EXPECT_FLOAT_EQ(price.Multiplier(), 1) << "they rest";
  Mechanics().Cooldowns.Remove(power);
  StrikeInAFrame(50);
  EXPECT_FLOAT_EQ(price.Multiplier(), 0.5f) << "they were still called";
  Mechanics().Unregister(*power);
  EXPECT_FLOAT_EQ(price.Multiplier(), 1);
}

TEST_F(Legion, CheekGuardsTakeTheBlowThatStuns) {
  PutOn("Item-LegionHelmet");
  ADot& stun = Hero().Stunable();
  HealthBase& buildUp = *static_cast<ElementalDotBase&>(stun).ElementalHpBase();
  auto isStunned = [&] {
    buildUp.SetValue(1);
    return stun.TryStart(100, 0, 1);
  };
  EXPECT_FALSE(isStunned());
  EXPECT_EQ(buildUp.Value(), buildUp.MaxValue());
  EXPECT_TRUE(Rests("LegionHelmet-CheekGuards"));
  Step(1.9);
  EXPECT_FALSE(isStunned());
  Step(0.2);
  EXPECT_TRUE(isStunned());
}

TEST_F(Legion, TheScutumRunsDownWhoeverStandsInItsWay) {
  PutOn("Item-Scutum");
  AI& satyr = Statue("Enemy-Satyr", {0, 0, 9});
  AI& brute = Statue("Enemy-SatyrBrute", {0, 0, 16});
  AI& aside = Statue("Enemy-Satyr", {2.5f, 0, 9});
  auto charge = [&](bool isGuarded) {
    Hero().Mover().Warp({0, 0, 0});
    Hold(Block, isGuarded ? 1.f : 0.f);
    Push({0, 1});
    Step(0.3);
    Tap(Sprint);
    const bool fell = StepUntil([&] { return satyr.IsKnockedDown(); }, 3);
    Push({});
    Release(Block);
    Step(0.3);
    return fell;
  };
  EXPECT_FALSE(charge(false));
  satyr.Teleport({0, 0, 9});
  EXPECT_TRUE(charge(true));
  Step(0.4);
  EXPECT_GT(satyr.Tf().Position().Z, 10);
  EXPECT_FALSE(aside.IsKnockedDown());
  EXPECT_FALSE(brute.IsKnockedDown());
  EXPECT_EQ(Lost(satyr), 0);
}

TEST_F(Legion, TheIronWallHoldsWithoutStamina) {
  PutOn("Item-Scutum");
  auto isGuardBroken = [&] {
    Hold(Block);
    Step(0.3);
    Hero().Stamina().SetValue(1);
    Strike(20);
    Step();
    const bool isBroken = Playing().ends_with("Block_Hit_4");
    StepUntil([] { return Hero().Blocker().IsBlocking(); }, 5);
    return isBroken;
  };
  EXPECT_FALSE(isGuardBroken());
  EXPECT_TRUE(Rests("Scutum-IronWall"));
  EXPECT_FALSE(isGuardBroken());
  Step(2);
  EXPECT_TRUE(isGuardBroken());
}
}  // namespace
