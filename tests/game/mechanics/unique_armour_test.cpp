// Every piece of armour that has a power, and every set, on the real hero.
#include "game/core/collection_extensions.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"
#include "tests/game/mechanics/power_test.hpp"

namespace {
// Dresses the hero in armour that has powers, piece by piece and then set by set, and checks that
// the powers run while worn and are gone afterwards. Each test takes a snapshot with EnteredValues
// of the undressed hero and compares it after every Undress, so a value left behind is reported
// under the piece or set that left it. ExpectWords checks the tooltips on the way, and HasAll asks
// whether a whole set is at work.
class UniqueArmour : public PowerTest {
 protected:
  static void Undress() {
    for (PlayerEquipmentSlot* slot : Hero().Equipment().HeroSlots()) slot->Equip(nullptr);
    Step(0.2);
  }
  // The tables are counted, not read, so an entry that happens to change nothing still shows up as
  // left behind. Wards are summed over the hero's own immunities and those of his statuses.
  static std::vector<int> EnteredValues() {  // which powers have to take back
    const PlayerStats& stats = Hero().Stats();
    int wards = Hero().Stunable().Immunities.Count();
    for (const Ref<ADot> status : Hero().AllDots()) wards += status->Immunities.Count();
    return {stats.DamageDealtScaler.Count(), wards, Mechanics().Counters.All().Count()};
  }
  static void ExpectWords(const StatLines& lines) {
    EXPECT_FALSE(lines.empty()) << "its tooltip says nothing";
    for (const LocalizedStatEntry& line : lines) {
      const std::string text = line.LocalizedString.Resolve();
      // A brace left in the resolved text means that a placeholder got no value.
      EXPECT_EQ(text.find_first_of("{}"), std::string::npos) << text;
    }
  }
  // True for a set with an empty list of powers, so such a set would fail the checks made before
  // its last piece is on.
  static bool HasAll(const EquipmentSetData& set) {
    return std::ranges::all_of(set.Mechanics(), [](const auto& power) { return Contains(Mechanics().All(), power); });
  }
};

TEST_F(UniqueArmour, HasItsPowerAndLeavesNothingBehind) {
  Undress();
  const std::vector<int> before = EnteredValues();
  int count = 0;
  for (const auto& item : Assets::LoadAll<ItemData>("items").Result()) {
    const Ref<ArmourData> piece = item.As<ArmourData>();
    if (!piece || piece->UniqueMechanics().empty()) continue;
    SCOPED_TRACE(piece->AssetName());
    ++count;
    const auto worn = Wear(piece->AssetName());
    for (const auto& power : piece->UniqueMechanics()) {
      EXPECT_TRUE(Contains(Mechanics().All(), power));
      ExpectWords(power->GetLocalizedStats(worn));
    }
    Undress();
    EXPECT_EQ(EnteredValues(), before);
  }
  // Without this the test would pass if the filter let nothing through.
  EXPECT_GT(count, 0);
}

TEST_F(UniqueArmour, OfASetHasTheSetsPowersWithItsLastPieceOnly) {
  Undress();
  const std::vector<int> before = EnteredValues();
  ASSERT_FALSE(Facade::EquipmentSets.empty());
  for (const auto& set : Facade::EquipmentSets) {
    SCOPED_TRACE(set->AssetName());
    std::vector<Ptr<EquipmentData>> pieces(set->RequiredEquipment().begin(), set->RequiredEquipment().end());
    // Where a set leaves a choice, its first option is enough to fill that place.
    for (const auto& choice : set->RequiredChoices()) pieces.push_back(choice.AnyOf.front());
    for (const auto& piece : pieces) {
      // Asked before each piece, the last included, so powers that begin one piece too early are
      // caught.
      EXPECT_FALSE(HasAll(*set));
      Wear(piece->AssetName());
    }
    EXPECT_TRUE(HasAll(*set));
    for (const auto& power : set->Mechanics()) ExpectWords(power->GetLocalizedStats(nullptr));
    Undress();
    EXPECT_FALSE(HasAll(*set));
    EXPECT_EQ(EnteredValues(), before);
  }
}
}  // namespace
