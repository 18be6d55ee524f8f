// All weapons, armour, jewelry and equipment sets that have powers, worn by the real hero.
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/equipment/player_equipment_sets.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/services/facade.hpp"
#include "tests/game/mechanics/power_test.hpp"
#include "tests/logged.hpp"

namespace {
// Puts on everything that carries a power and checks that the power begins, survives a change of
// carrier or a reload, and ends without a trace. EnteredValues and Stats are taken from the bare
// hero and compared again after TakeAllOff, so each test has to start undressed. AtWork and
// AnyTracker show which powers run in between. The last test turns the question round and looks
// for powers that nothing carries.
class UniqueWeapons : public PowerTest {
 protected:
  // Returns how many values there are in some of the hero's tables that powers write to. No value may outlast its
  // power; event handlers are removed automatically.
  static std::vector<int> EnteredValues() {
    PlayerStats& stats = Hero().Stats();
    int prices = 0, wards = 0;
    for (const StaminaAction action : {StaminaAction::Attack, StaminaAction::Block})
      prices += stats.StaminaPriceScaler(action).Count() + stats.WeaponStaminaPriceScaler(action).Count();
    for (const Ref<ADot> status : Hero().AllDots()) wards += status->Immunities.Count();
    return {stats.DamageDealtScaler.Count(),
            stats.WeaponDamageDealtScaler.Count(),
            stats.TargetDamageDealtScaler.Scales().Count(),
            prices,
            wards,
            Hero().ArmourBypass.Count(),
            Hero().ResistBypass.Count(),
            Hero().Attacker().AttackSetOverrides.Count(),
            int(Hero().Equipment().OneHandedGrips.size()),
            Hero().HitReactionImmunity.IsActive(),
            Mechanics().Counters.All().Count()};
  }
  // These are the resulting values, where EnteredValues counts entries; together they catch both a
  // forgotten entry and a value changed directly. The loop leaves out stat 0.
  static std::vector<float> Stats() {
    std::vector<float> values;
    for (int stat = 1; stat < HeroStatCount; ++stat) values.push_back(Hero().Stats().HeroStatValue(HeroStat(stat)));
    return values;
  }
  // Returns a std::set, since powers begin in the order in which gear is put on, and loading a save changes this order.
  static std::set<std::string_view> AtWork() {
    std::set<std::string_view> names;
    for (const auto& mechanic : Mechanics().All()) names.insert(mechanic->AssetName());
    return names;
  }
  // Asks for the base type, so it finds a tracker of whatever kind the power uses, and gives null
  // if none is running.
  static Ref<MechanicTracker> AnyTracker(const UniqueMechanic& mechanic) {
    return MechanicTracker::FindRunning<MechanicTracker>(Hero().Object(), &mechanic);
  }
  // Puts the piece on. The second weapon of a pair goes into the other hand.
  static void WearBeside(const EquipmentData& piece) {
    const auto weapon = As<const WeaponData>(&piece);
    PlayerEquipment& worn = Hero().Equipment();
    // Wear takes armour, shields and the first weapon. Only a weapon that finds the right hand
    // filled goes to the left, where Wear might replace the first one.
    if (!weapon || weapon->IsShield() || !worn.RightArm().Item()) {
      Wear(piece.AssetName());
      return;
    }
    worn.LeftArm().Equip(Give(piece.AssetName()));
    Step(0.2);
  }
  static void TakeAllOff() {
    for (PlayerEquipmentSlot* slot : Hero().Equipment().HeroSlots()) slot->Equip(nullptr);
    Step(0.2);
  }
  static void ExpectWords(const StatLines& lines) {
    EXPECT_FALSE(lines.empty()) << "its tooltip says nothing";
    for (const LocalizedStatEntry& line : lines) {
      const std::string text = line.LocalizedString.Resolve();
      EXPECT_EQ(text.find_first_of("{}"), std::string::npos) << text;
    }
  }
};

TEST_F(UniqueWeapons, HaveTheirPowerOnceAndLeaveNothingBehind) {
  TakeAllOff();
  const std::vector<int> before = EnteredValues();
  const std::vector<float> stats = Stats();
  int count = 0;
  for (const auto& item : Assets::LoadAll<ItemData>("items").Result()) {
    const Ref<WeaponData> weapon = item.As<WeaponData>();
    if (!weapon || weapon->UniqueMechanics().empty()) continue;
    SCOPED_TRACE(weapon->AssetName());
    ++count;
    PlayerEquipment& worn = Hero().Equipment();
    const bool isLeft = weapon->IsShield() || weapon->PrimaryHand() == WeaponData::Hand::Left;
    PlayerEquipmentSlot& hand = isLeft ? worn.LeftArm() : worn.RightArm();
    // The second copy needs a hand that doesn't push out the first. For a shield that is the other
    // left slot, for a left-hand weapon the right arm, and otherwise the left arm.
    PlayerEquipmentSlot& other = weapon->IsShield() ? worn.LeftArm2() : isLeft ? worn.RightArm() : worn.LeftArm();
    for (const auto& mechanic : weapon->UniqueMechanics()) {
      Wear(weapon->AssetName());
      ExpectWords(mechanic->GetLocalizedStats(hand.Item()));
      const Ref<MechanicTracker> tracker = AnyTracker(*mechanic);
      // A power need not have a tracker, unless it is one of a pair of weapons.
      EXPECT_TRUE(tracker || !As<PairWeaponMechanic>(mechanic.Get()));
      // Without a tracker there is nothing to share, and a two-handed weapon leaves no hand for a
      // second copy.
      if (!tracker || weapon->IsThoHandedOnly()) continue;

      other.Equip(Give(weapon->AssetName()));
      Step();
      // The tracker belongs to the power and not to the item, so a second carrier must find the
      // one already running.
      EXPECT_EQ(AnyTracker(*mechanic), tracker) << "two carriers share one";
      other.Equip(nullptr);
      Step();
      // Reads the reference held since the start, so it also fails if the tracker was ended and
      // another begun.
      EXPECT_TRUE(tracker) << "one carrier is left";
      hand.Equip(Give(weapon->AssetName()));
      Step();
      // Here only some tracker is asked for: replacing the sole carrier may end the old one and
      // begin another.
      EXPECT_TRUE(AnyTracker(*mechanic)) << "a carrier has taken the place of another";
      hand.Equip(nullptr);
      Step();
      EXPECT_FALSE(AnyTracker(*mechanic));
    }
    TakeAllOff();
    EXPECT_EQ(EnteredValues(), before);
    // The floats are compared exactly, so a power has to take back what it gave without a
    // remainder of rounding.
    EXPECT_EQ(Stats(), stats);
  }
  EXPECT_GT(count, 0);
  // Taken once at the end, so a warning during any weapon's turn fails the test, though not under
  // that weapon's name.
  EXPECT_EQ(TakeWarnings(), std::vector<std::string>());
}

TEST_F(UniqueWeapons, ArmourAndJewelryWithPowersLeaveNothingBehindEither) {
  TakeAllOff();
  const std::vector<int> before = EnteredValues();
  const std::vector<float> stats = Stats();
  std::vector<Ptr<EquipmentData>> worn;
  for (const auto& item : Assets::LoadAll<ItemData>("items").Result())
    if (const auto piece = item.As<EquipmentData>();
        piece && !item.As<WeaponData>() && !piece->UniqueMechanics().empty())
      worn.push_back(piece);
  EXPECT_FALSE(worn.empty());
  for (const auto& piece : worn) {
    SCOPED_TRACE(piece->AssetName());
    const auto item = Wear(piece->AssetName());
    for (const auto& mechanic : piece->UniqueMechanics()) {
      ExpectWords(mechanic->GetLocalizedStats(item));
      EXPECT_TRUE(std::ranges::count(Mechanics().All(), mechanic) > 0);
    }
    // The same piece is put on over itself, so its power passes from one carrier to the next
    // before everything comes off. A power begun twice and ended once would show in the counts
    // below.
    Wear(piece->AssetName());
    TakeAllOff();
    EXPECT_EQ(EnteredValues(), before);
    EXPECT_EQ(Stats(), stats);
  }
  EXPECT_EQ(TakeWarnings(), std::vector<std::string>());
}

// There is no expectation here: the test is that the hero can be replaced while each power runs,
// and that the new one can then be undressed.
TEST_F(UniqueWeapons, EndWithTheHero) {
  for (const auto& item : Assets::LoadAll<ItemData>("items").Result()) {
    const auto piece = item.As<EquipmentData>();
    if (!piece || piece->UniqueMechanics().empty()) continue;
    SCOPED_TRACE(piece->AssetName());
    Wear(piece->AssetName());
    SpawnHero();
    TakeAllOff();
  }
}

TEST_F(UniqueWeapons, SetsWorkWhileAllOfThemIsWorn) {
  TakeAllOff();
  const std::vector<int> before = EnteredValues();
  const std::vector<float> stats = Stats();
  for (const auto& set : Facade::EquipmentSets) {
    SCOPED_TRACE(set->AssetName());
    for (const auto& piece : set->RequiredEquipment()) {
      // Asked before each required piece, so the set may not become active early.
      EXPECT_FALSE(Hero().EquipmentSets().IsActive(set));
      WearBeside(*piece);
    }
    for (const auto& choice : set->RequiredChoices()) Wear(choice.AnyOf.front()->AssetName());
    EXPECT_TRUE(Hero().EquipmentSets().IsActive(set));
    for (const auto& mechanic : set->Mechanics()) ExpectWords(mechanic->GetLocalizedStats(nullptr));
    // Noted before the hero is spawned again, because Hero() then gives the new one, whose powers
    // come from the loaded gear.
    const std::set<std::string_view> atWork = AtWork();
    SpawnHero();
    EXPECT_EQ(AtWork(), atWork) << "the save has all that he wears";
    TakeAllOff();
    EXPECT_FALSE(Hero().EquipmentSets().IsActive(set));
    // The snapshot came from an earlier hero, so this also requires that a reload adds nothing
    // lasting.
    EXPECT_EQ(EnteredValues(), before);
    EXPECT_EQ(Stats(), stats);
  }
}

// Gathers the powers of items and sets first, then looks up every power asset among them. One that
// is missing could not be reached by wearing anything.
TEST_F(UniqueWeapons, NoPowerIsWithoutSomethingThatCarriesIt) {
  std::vector<Ref<UniqueMechanic>> carried;
  auto carry = [&](std::span<const Ptr<UniqueMechanic>> mechanics) {
    carried.insert(carried.end(), mechanics.begin(), mechanics.end());
  };
  for (const auto& item : Assets::LoadAll<ItemData>("items").Result())
    if (const Ref<EquipmentData> worn = item.As<EquipmentData>()) carry(worn->UniqueMechanics());
  for (const auto& set : Facade::EquipmentSets) carry(set->Mechanics());
  for (const auto& mechanic : Assets::LoadAll<UniqueMechanic>("UniqueMechanics").Result())
    EXPECT_TRUE(std::ranges::count(carried, mechanic) > 0) << mechanic->AssetName();
}
}  // namespace
