// Powers that meet in one fight: in whatever order they were put on, and whatever they call it.
#include "game/core/ordered_event.hpp"
#include "game/mechanics/enemies/fight_memory.hpp"
#include "game/mechanics/hero_fire.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/defence/health_price_tag.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
class HandlerOrder : public PowerTest {
 protected:
  static void PutOn(std::string_view what) {  // a weapon, or a power as a set would give it
    if (what.starts_with("Item-"))
      Wear(what);
    else
      Mechanics().Register(*Load<UniqueMechanic>(what));
  }

  // The damages that are left, which must be the same in both orders.
  std::vector<int> Play(std::array<std::string_view, 2> powers, FunctionRef<std::vector<int>()> fight) {
    std::vector<int> left[2];
    for (const size_t first : {0u, 1u}) {
      TearDown();
      SetUp();
      Hero().Health()->SetMaxValue(100);
      PutOn(powers[first]);
      PutOn(powers[1 - first]);
      left[first] = fight();
    }
    EXPECT_EQ(left[0], left[1]) << powers[0] << " and " << powers[1];
    return left[0];
  }
  static int Taken(int damage, AI& by, Tags tags = {DamageType::Slash}) {
    DamageValidationEventArgs hit;
    hit.OriginalDamage = hit.ModifiedDamage = damage;
    hit.CustomData = std::move(tags);
    hit.Damager = hit.Owner = &by.Object();
    Hero().Stats().DamageTakenValidation.Raise(hit);
    return hit.ModifiedDamage;
  }
  static int Dealt(int damage, AI& to) {  // by a swing of its own
    Step(0.1);
    DamageValidationEventArgs hit;
    hit.Sender = to.Health();
    hit.OriginalDamage = hit.ModifiedDamage = damage;
    hit.CustomData = {DamageType::Slash};
    Hero().OutgoingDamageValidation.Raise(hit);
    return hit.ModifiedDamage;
  }
  static AI& Foe(Vec3 position = {0, 0, 2}) { return Statue("Enemy-SatyrBrute", position); }
};

TEST_F(HandlerOrder, IsTheSameWhateverWasPutOnFirst) {
  const auto withStoredForce = Play({"Item-NautilusDagger", "Strategos-Tactics"}, [] {
    AI& foe = Foe();
    std::vector<int> dealt;
    for (int hit = 0; hit < 3; ++hit) dealt.push_back(Dealt(16, foe));
    Taken(16, foe, {DamageType::Slash, AttackBlockedEventTag{}});
    dealt.push_back(Dealt(16, foe));
    return dealt;
  });
  EXPECT_EQ(withStoredForce, (std::vector{16, 16, 16, 64})) << "twice the hit and what the dagger had kept";

  auto crowded = [] {
    std::vector<int> taken;
    for (const float x : {-1.5f, -0.5f, 0.5f, 1.5f}) Foe({x, 0, 4});
    AI& foe = Foe();
    for (int damage = 1; damage < 40; ++damage) taken.push_back(Taken(damage, foe));
    return taken;
  };
  Play({"Strategos-InTheThickOfIt", "Parade-RadiantArmour"}, crowded);
  Play({"Parade-RadiantArmour", "Lorica-ClosingPlates"}, crowded);
  EXPECT_EQ(Play({"Linothorax-LayeredLinen", "Strategos-InTheThickOfIt"}, crowded)[13], 11)
      << "a blow that the crowd has made light tears no linen";
}

TEST_F(HandlerOrder, APushIsNoHit) {
  PutOn("Strategos-Tactics");
  AI& foe = Foe();
  for (int hit = 0; hit < 3; ++hit) EXPECT_EQ(Dealt(7, foe), 7);
  EXPECT_EQ(Dealt(0, foe), 0);
  EXPECT_EQ(Dealt(7, foe), 14);
}

TEST_F(HandlerOrder, WhatTookNoLifeHasHurtNobody) {
  FightMemory memory(Hero());
  AI& foe = Foe();
  foe.TargetFinder()->SetTarget(&Hero().Object());
  auto strike = [&](int damage) {
    Hero().Health()->TakeDamage(damage, {&foe.Object(), &foe.Object()}, {DamageType::Slash});
  };
  strike(0);  // as a parried blow is
  EXPECT_FALSE(memory.HasHurtYou(&foe));
  strike(40);
  EXPECT_TRUE(memory.HasHurtYou(&foe));
}

TEST_F(HandlerOrder, LifeThatHePaysIsNoWoundAndTheParadeFireBurnsHim) {
  PutOn("Parade-Aristeia");
  AI& foe = Foe();
  auto strike = [&](int times) {
    for (int hit = 0; hit < times; ++hit) {
      Hit(foe, 1, Hero().Object(), {DamageType::Slash, UnblockableTag{}});
      Step(0.1);
    }
  };
  strike(3);
  Hero().Health()->TakeDamage(5, nullptr, {HealthPriceTag{}});
  EXPECT_EQ(Lit(), 3);
  EXPECT_FALSE(IsHeroBurning(Hero()));
  strike(2);
  EXPECT_TRUE(IsHeroBurning(Hero()));
  Hero().Health()->TakeDamage(5, nullptr, {DamageType::Slash});
  EXPECT_EQ(Lit(), 0);
  EXPECT_FALSE(IsHeroBurning(Hero()));
}
}  // namespace
