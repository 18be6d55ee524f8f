// Powers that meet in one fight: the order in which they were put on changes nothing, and they agree on what is a hit.
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/mechanics/enemies/fight_memory.hpp"
#include "game/mechanics/hero_fire.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/block_tags.hpp"
#include "game/player/defence/health_price_tag.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Play stages the same fight with two pieces of gear put on in either order and compares the
// numbers that the fight returns. Taken and Dealt get those numbers by raising the hero's
// validation events directly, so no life is lost and only the handlers speak. The later tests use
// PutOn alone and ask what counts as a hit.
class HandlerOrder : public PowerTest {
 protected:
  static void PutOn(std::string_view what) {  // an item, a whole set, or a power alone
    if (what.starts_with("Set-"))
      for (const auto& piece : Load<EquipmentSetData>(what)->RequiredEquipment()) {
        // Once the right hand holds a weapon, a further one from the set goes to the left instead
        // of replacing it.
        if (As<WeaponData>(piece.Get()) && RightHand().Data())
          Hero().Equipment().LeftArm().Equip(Give(piece->AssetName()));
        else
          Wear(piece->AssetName());
      }
    else if (what.starts_with("Item-"))
      Wear(what);
    else
      Mechanics().Register(*Load<UniqueMechanic>(what));
  }

  // Returns the damages of `fight`. They must be the same in both orders and, for gear that is saved, after a load.
  std::vector<int> Play(std::array<std::string_view, 2> gear, FunctionRef<std::vector<int>()> fight) {
    std::vector<int> left[2];
    // Each round starts from a fresh fixture. With first at 0 the order is gear[0], gear[1], and
    // with 1 it is the reverse.
    for (const size_t first : {0u, 1u}) {
      TearDown();
      SetUp();
      PutOn(gear[first]);
      PutOn(gear[1 - first]);
      left[first] = Fight(fight);
    }
    EXPECT_EQ(left[0], left[1]) << gear[0] << " and " << gear[1];
    // Powers that are registered alone aren't in the save, so pairs with them skip the spawn after
    // a load. Only gear[0] is asked, so such a power has to come first in the pair.
    if (!gear[0].contains("-Radiant") && !gear[0].starts_with("Strategos-")) {
      SpawnHero();
      EXPECT_EQ(Fight(fight), left[0]) << gear[0] << " and " << gear[1] << " after a load";
    }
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
  static int Dealt(int damage, AI& to) {  // each call is a swing of its own
    // The pause separates this hit from the one before, which could otherwise pass for the same
    // swing.
    Step(0.1);
    DamageValidationEventArgs hit;
    hit.Sender = to.Health();
    hit.OriginalDamage = hit.ModifiedDamage = damage;
    hit.CustomData = {DamageType::Slash};
    Hero().OutgoingDamageValidation.Raise(hit);
    return hit.ModifiedDamage;
  }
  static AI& Foe(Vec3 position = {0, 0, 1.8f}) { return Statue("Enemy-SatyrBrute", position); }

 private:
  static std::vector<int> Fight(FunctionRef<std::vector<int>()> fight) {
    // A fixed maximum keeps the numbers comparable whatever the gear does to his life.
    Hero().Health()->SetMaxValue(100);
    Step(0.3);
    std::vector<int> left = fight();
    // Walks a copy of the list, since destroying enemies may change the original. None may stay
    // behind for the next fight.
    for (const Ref<AI> foe : std::vector(AI::Instances())) foe->Object().DestroyNow();
    return left;
  }
};

TEST_F(HandlerOrder, IsTheSameWhateverWasPutOnFirst) {
  const auto withStoredForce = Play({"Item-NautilusDagger", "Set-Strategos"}, [] {
    AI& foe = Foe();
    std::vector<int> dealt;
    for (int hit = 0; hit < 3; ++hit) dealt.push_back(Dealt(16, foe));
    // The blocked blow falls between the third and the fourth hit, so only the fourth may rise,
    // from 16 to 64.
    Taken(16, foe, {DamageType::Slash, AttackBlockedEventTag{}});
    dealt.push_back(Dealt(16, foe));
    return dealt;
  });
  EXPECT_EQ(withStoredForce, (std::vector{16, 16, 16, 64})) << "twice the hit and what the dagger had kept";

  // The eagle leaves 11 of a blow of 16, which is too little to tear a layer of linen.
  const auto underTheEagle = Play({"Item-Linothorax", "Set-GladiusDagger"}, [this] {
    AI& foe = Foe();
    Swing(LightAttack);
    // Braces evaluate from left to right, so the small blow comes first. By the eagle's share
    // alone 30 would leave 21, and the expected 15 shows that the linen took its part of the
    // second.
    return std::vector{Taken(16, foe), Taken(30, foe)};
  });
  EXPECT_EQ(underTheEagle, (std::vector{11, 15}));

  auto crowded = [] {
    std::vector<int> taken;
    for (const float x : {-1.5f, -0.5f, 0.5f, 1.5f}) Foe({x, 0, 4});
    AI& foe = Foe();
    // Every damage from 1 to 39 is tried, so that a difference which only rounding brings out
    // shows at some value. There are no expected numbers here, just the comparison of the orders.
    for (int damage = 1; damage < 40; ++damage) taken.push_back(Taken(damage, foe));
    return taken;
  };
  Play({"Strategos-InTheThickOfIt", "Parade-RadiantArmour"}, crowded);
  Play({"Parade-RadiantArmour", "Lorica-ClosingPlates"}, crowded);
}

TEST_F(HandlerOrder, APushIsNoHit) {
  PutOn("Strategos-Tactics");
  AI& foe = Foe();
  for (int hit = 0; hit < 3; ++hit) EXPECT_EQ(Dealt(7, foe), 7);
  // If the push counted as a hit, the doubling would be spent on 0, and the next 7 would stay 7
  // instead of becoming 14.
  EXPECT_EQ(Dealt(0, foe), 0);
  EXPECT_EQ(Dealt(7, foe), 14);
}

TEST_F(HandlerOrder, WhatTookNoLifeHasHurtNobody) {
  // It must exist before the first strike, as it can only remember what happens while it is there.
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
  // This takes 5 life as the wound below does, but as a price. The count stays at 3, so two more
  // hits bring it to five and light the fire.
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
