// All pairs of weapons on the real hero: which of their powers are at work, and that none leaves anything behind.
#include "engine/scene/component_life.hpp"
#include "game/items/drops/kill_drop.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/mechanics/enemies/enemy_helplessness.hpp"
#include "game/player/stats/player_stats.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Finds each equipment set made up of two weapons and tries it in the hero's hands: which powers
// run for which grip, whether their tooltips are complete, and whether a fight broken off leaves
// anything in the hero's tables or the scene. All() supplies the pairs and Take changes the grip,
// emptying both hands first so that nothing of the former grip plays a part. Sturdy and Things
// serve the last test, with an enemy that outlasts the blows and a count of what lies in the
// scene.
struct WeaponPair {
  Ptr<EquipmentSetData> Set;
  Ptr<WeaponData> One, Other;
};

class AllWeaponPairs : public PowerTest {
 protected:
  static std::vector<WeaponPair> All() {
    std::vector<WeaponPair> pairs;
    for (const auto& set : Assets::LoadAll<EquipmentSetData>("EquipmentSets").Result()) {
      const auto pieces = set->Pieces();
      // Larger sets and those with a shield are passed over, since the tests need one weapon for
      // each hand.
      if (pieces.size() != 2) continue;
      const auto one = pieces[0].As<WeaponData>(), other = pieces[1].As<WeaponData>();
      if (one && other && !one->IsShield() && !other->IsShield()) pairs.push_back({set, one, other});
    }
    return pairs;
  }
  static void Take(const Ptr<WeaponData>& right, const Ptr<WeaponData>& left) {
    PlayerEquipment& hands = Hero().Equipment();
    hands.RightArm().Equip(nullptr);
    hands.LeftArm().Equip(nullptr);
    // A null weapon leaves its hand empty, which is how single weapons and bare hands are tried.
    if (right) hands.RightArm().Equip(Give(right->AssetName()));
    if (left) hands.LeftArm().Equip(Give(left->AssetName()));
    Step(0.3);
  }
  static AI& Sturdy(Vec3 position) {  // and drops nothing
    AI& enemy = Statue("Enemy-Zombie", position);
    // Loot from a dead enemy would stay in the scene and be counted as something a power left.
    ComponentLife::Destroy(*enemy.Find<KillDrop>());
    enemy.Health()->SetMaxValue(100'000);
    enemy.Health()->Restore();
    return enemy;
  }
  static auto Things() {  // without splashes of blood, which are kept for the next blow
    return std::ranges::count_if(Scenes::Active().Roots(), [](const auto& root) { return root->Name != "drops"; });
  }
};

TEST_F(AllWeaponPairs, GiveTheirPowersToWhoeverHoldsThem) {
  const std::vector<WeaponPair> pairs = All();
  ASSERT_FALSE(pairs.empty());
  for (const auto& [set, one, other] : pairs) {
    SCOPED_TRACE(set->AssetName());
    const struct {
      Ptr<WeaponData> Right, Left;
    } hands[] = {{one, nullptr}, {one, other}, {other, one}, {nullptr, other}, {nullptr, nullptr}};
    for (const auto& [right, left] : hands) {
      Take(right, left);
      std::set<std::string> expected, running;
      auto expect = [&](const auto& powers) {
        for (const auto& power : powers) expected.insert(power->AssetName());
      };
      if (right) expect(right->UniqueMechanics());
      if (left) expect(left->UniqueMechanics());
      if (right && left) expect(set->Mechanics());
      // Compares names in sets, so a power carried by both weapons is expected once, and one that
      // runs without being expected fails just like one that is missing.
      for (const auto tracker : Hero().FindAll<PairWeaponTracker>()) running.insert(tracker->Mechanic().AssetName());
      EXPECT_EQ(running, expected);
    }
  }
}

TEST_F(AllWeaponPairs, SayWhatTheyDo) {
  for (const auto& [set, one, other] : All())
    for (const auto& powers : {one->UniqueMechanics(), other->UniqueMechanics(), set->Mechanics()})
      for (const auto& power : powers) {
        const StatLines lines = power->GetLocalizedStats(nullptr);
        EXPECT_FALSE(lines.empty()) << power->AssetName();
        for (const auto& line : lines) {
          const std::string text = line.LocalizedString.Resolve();
          // The text must have at least two words, so a bare key in its place fails too, as does a
          // placeholder that wasn't filled.
          EXPECT_TRUE(text.contains(' ') && text.find_first_of("{}") == std::string::npos) << text;
        }
      }
}

// The first time brings what stays: the hero's marks, and footprints.
TEST_F(AllWeaponPairs, LeaveNothingBehindWhenTheyArePutAwayInAFight) {
  for (const auto& [set, one, other] : All()) {
    SCOPED_TRACE(set->AssetName());
    std::vector<ptrdiff_t> left;
    for (int time = 0; time < 2; ++time) {
      // Powers or blows may have moved the hero, and both rounds must start from the same place
      // with the enemy within reach.
      Hero().Tf().SetPose({}, {});
      AI& enemy = Sturdy({0, 0, 1.6f});
      Take(one, other);
      Swing(LightAttack);
      Tap(HeavyAttack);
      Step(0.8);
      // The weapons go while effects of the heavy attack may still be running, since it is then
      // that a power could miss its own ending.
      Take(nullptr, nullptr);
      const PlayerStats& stats = Hero().Stats();
      EXPECT_EQ(stats.DamageDealtScaler.Count() + stats.WeaponDamageDealtScaler.Count(), 0);
      EXPECT_TRUE(Mechanics().Counters.All().IsEmpty());
      EXPECT_FALSE(Power());
      // An enemy held fast by a power must be released within three seconds, though its weapon is
      // gone. A dead one has nothing to be released from.
      EXPECT_TRUE(StepUntil([&] { return !enemy.Health()->IsAlive() || !EnemyHelplessness::CannotMove(&enemy); }, 3));
      enemy.Object().Destroy();
      // Gives passing effects time to fade before the count, once the enemy himself is out of the
      // scene.
      Step(4);
      left.push_back(Things());
    }
    // Only growth counts as a fault; the second round may well leave fewer things than the first.
    EXPECT_LE(left[1], left[0]);
  }
}
}  // namespace
