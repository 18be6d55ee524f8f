/*
 * Tests item definitions from the category tree to what the player reads about a piece. The
 * content checks run on JSON written to a temporary folder, while the other tests work with the
 * game's items or with small assets defined in place. These are typically turned into an owned
 * item, given modifiers or experience, and then compared both as computed numbers and as shown
 * lines. Level-up modifiers do not follow the experience by themselves:
 * AddOrUpdateLevelUpModifiers brings them up to date.
 */
#include <fstream>

#include "engine/assets/content_check.hpp"
#include "game/combat/weapons/weapon_data.hpp"
#include "game/items/definitions/item_elements.hpp"
#include "game/items/definitions/item_rarity.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/equipment/heal_potion_data.hpp"
#include "game/items/modifiers/attribute_modifiers.hpp"
#include "game/items/modifiers/damage_modifiers.hpp"
#include "game/items/modifiers/potion_modifiers.hpp"
#include "game/items/modifiers/workmanship_modifiers.hpp"
#include "tests/game/items/item_test.hpp"
#include "tests/support/temp_folder.hpp"

using ItemDefinitions = ItemTest;

TEST(ItemCategory, KnowsWhatLiesBelowWhat) {
  using C = ItemCategory;
  // Each row asks whether the first category is the second or lies below it, so swapping the two
  // changes the answer. None lies below nothing but itself, not even Any.
  const std::tuple<C, C, bool> cases[] = {
      {C::Dagger, C::Sword, true},  {C::Sword, C::Dagger, false},    {C::BigAxe, C::MeleeWeapon, true},
      {C::Shield, C::Weapon, true}, {C::Staff, C::Weapon, true},     {C::Bow, C::MeleeWeapon, false},
      {C::Schema, C::Other, true},  {C::Currency, C::Scroll, false}, {C::Currency, C::Any, true},
      {C::None, C::Any, false},     {C::None, C::None, true},        {C::Armour, C::Weapon, false}};
  for (auto [one, other, is] : cases) EXPECT_EQ(one.Is(other), is) << one.Guid() << " " << other.Guid();
  EXPECT_TRUE(C::Potion.IsEquipment());
  EXPECT_FALSE(C::Consumables.IsEquipment());
  EXPECT_EQ(C::GetSingletonValue("Consumable"), C::Consumables);
  // An unknown name gives None instead of failing, and "Consumables" is unknown because the
  // category goes by "Consumable".
  EXPECT_EQ(C::GetSingletonValue("Consumables"), C::None);
  // Fixes the category's place in the order, so a category inserted before it is noticed here.
  EXPECT_EQ(C::GetSingletonValue("BigAxe").Index(), 12);
}

TEST(ItemContentCheck, RefusesBadDataByFileAndField) {
  TempFolder folder;
  std::filesystem::create_directory(folder / "items");
  // One fault to a record: Twin repeats the guid of First, Lost and Odd name a rarity and a
  // category that do not exist, Sure has a chance above 1, and Loop lists itself as its own random
  // drop. First and Set are there to be referred to.
  std::ofstream(folder / "items/bad.json") << R"([
    {"$type": "GenericItem", "$name": "First", "guid": "11111111-1111-4111-8111-111111111111"},
    {"$type": "GenericItem", "$name": "Twin", "guid": "11111111-1111-4111-8111-111111111111"},
    {"$type": "GenericItem", "$name": "Lost", "guid": "21111111-1111-4111-8111-111111111111", "rarity": "Nowhere"},
    {"$type": "GenericItem", "$name": "Odd", "guid": "31111111-1111-4111-8111-111111111111", "itemCategory": "Spoon"},
    {"$type": "ItemDropSet", "$name": "Set", "guid": "41111111-1111-4111-8111-111111111111", "items": ["First"]},
    {"$type": "ItemDropSetRandomDrop", "$name": "Sure", "set": "Set", "chance": 1.5},
    {"$type": "RingData", "$name": "Loop", "guid": "51111111-1111-4111-8111-111111111111", "randomDrop": ["Loop"]}])";
  const auto problems = ContentCheck::Run(folder.Path).Problems;
  // The check has loaded the records of the temporary folder, and they must not stay for the tests
  // that follow. The problems are already held apart by then.
  Assets::DropAll();
  const std::pair<const char*, const char*> faults[] = {
      {"Twin", "guid"}, {"Lost", "rarity"}, {"Odd", "itemCategory"}, {"Sure", "chance"}, {"Loop", "randomDrop"}};
  for (auto [asset, field] : faults) {
    // File, asset and field must all stand in the same problem, since they are of little help when
    // spread over several.
    auto namesIt = [&](auto& text) {
      return text.contains("bad.json") && text.contains(asset) && text.contains(field);
    };
    EXPECT_TRUE(std::ranges::any_of(problems, namesIt)) << asset << testing::PrintToString(problems);
  }
}

TEST_F(ItemDefinitions, EveryItemOfTheGameCanBeShownWithEveryModifier) {
  ASSERT_GT(Facade::Items.Count(), 10);
  for (auto& data : Facade::Items) {
    if (!data->DropPrefab().IsSet()) continue;  // such as the divine revive token, which is never dropped
    const auto item = Make<ItemDataAsInventoryItem>(data);
    // All modifiers are put on the one item together, so the stat lines below must cope with every
    // one at once. Other items are shown plain.
    if (data.As<EquipmentData>())
      for (auto& modifier : Facade::Modifiers) modifier->InitializeNewModifier(*item);
    EXPECT_NE(item->ModifiedName().Resolve(), "") << data->AssetName();
    EXPECT_NE(item->ItemCategory().DisplayName().Resolve(), "");
    EXPECT_FALSE(Read(item->LocalizedStats()).empty());  // a text that is missing is logged, which fails the test
    // The result is not compared, but reading it resolves its texts, so a missing one is logged
    // here as well.
    Read(item->Source());
    EXPECT_TRUE(Finish(item->IconProvider())) << data->AssetName();
  }
}

TEST_F(ItemDefinitions, WhatAnItemMayRollWorksOnIt) {
  auto isCutting = [](const DamagePair& pair) {
    return pair.Type == DamageType::Slash || pair.Type == DamageType::Pierce;
  };
  // Knows just two limits: self-damage belongs on rings and pendants, and sharpness needs a weapon
  // whose base damage has slash or pierce. Every other modifier is taken to work on anything.
  auto works = [&](const ItemData& item, const ItemModifierBase& modifier) {
    const ItemCategory category = item.ItemCategory();
    if (As<const Mod_SelfDamage>(&modifier))
      return category.Is(ItemCategory::Ring) || category.Is(ItemCategory::Pendant);
    const auto* weapon = As<const WeaponData>(&item);
    return !As<const Mod_Sharpness>(&modifier) || (weapon && std::ranges::any_of(weapon->BaseDamage(), isCutting));
  };
  for (auto& item : Facade::Items)
    if (item->Rarity())
      for (auto& [modifier, weight] : item->Rarity()->Modifiers().Items)
        EXPECT_TRUE(works(*item, *modifier)) << item->AssetName() << " " << modifier->AssetName();
}

TEST_F(ItemDefinitions, ARarityRollsByItsCountItsGuaranteesAndTheFilters) {
  // Of the two slots one is guaranteed to be Mod-Mighty, and the other is drawn from the weighted
  // list of three.
  const auto rarity = Define<ItemRarity>("Rarity", R"({"availableModifiersSlotsCount": 2, "guaranteeModifiersCount": 1,
      "guaranteeModifiers": [[1, "Mod-Mighty"]], "modifiers": [[1, "Mod-Keen"], [1, "Mod-Dull"], [1, "Mod-Heavy"]]})");
  // A seeded stream makes a roll repeatable. `only` and `never` filter by rating, and `least` asks
  // for a minimum number of modifiers.
  auto roll = [&](int seed, std::optional<ModifierRating> only, std::optional<ModifierRating> never, int least) {
    RandomStream rnd(seed);
    Texts names;
    for (auto& slot : rarity->GetModifiers(&rnd, only, never, least)) names.push_back(slot.Modifier->AssetName());
    return names;
  };
  int guaranteedFirst = 0;
  for (int seed = 0; seed < 40; ++seed) {
    const Texts plain = roll(seed, {}, {}, 0);
    EXPECT_EQ(plain.size(), 2u);
    EXPECT_EQ(std::ranges::count(plain, "Mod-Mighty"), 1);
    // The same seed must give the same modifiers in the same order.
    EXPECT_EQ(plain, roll(seed, {}, {}, 0));
    guaranteedFirst += plain[0] == "Mod-Mighty";
    EXPECT_EQ(roll(seed, {}, {}, 9).size(), 5u) << "one guaranteed and four drawn are all there is";
    // The filter also shuts out the guaranteed Mod-Mighty, and the slot is still filled. Mod-Dull
    // is the only negative one, so it is drawn twice: one roll may repeat a modifier.
    EXPECT_EQ(roll(seed, ModifierRating::Negative, {}, 0), Texts(2, "Mod-Dull"));
    EXPECT_EQ(std::ranges::count(roll(seed, {}, ModifierRating::Negative, 5), "Mod-Dull"), 0);
  }
  // An even shuffle of two puts it first in about 20 of 40 rolls. The bounds are wide, and the
  // fixed seeds keep the count the same from run to run.
  EXPECT_GT(guaranteedFirst, 5) << "the order is shuffled";
  EXPECT_LT(guaranteedFirst, 35);

  const Guid carried[] = {Load<ItemModifierBase>("Mod-Keen")->Guid()};
  // Mod-Keen is already carried and only positive modifiers are asked for, so nothing is left to
  // draw. The result then has no modifier instead of a repeated one.
  EXPECT_FALSE(rarity->GetModifier(nullptr, ModifierRating::Positive, {}, true, carried).Modifier);
}

TEST_F(ItemDefinitions, ModificationsAddUpAndArmourTakesOneAdditionAType) {
  ModificationList list;
  list.Add<TotalHealthModification>(Modification::Percent(0.2f));
  list.Add<TotalHealthModification>(Modification::Plain(10));
  list.Add<TotalManaModification>(Modification::Plain(1000));
  list.Add<TotalHealthModification>(Modification::Percent(0.3f));
  // Percentages are summed before they are applied, and plain amounts come last: 100 * (1 + 0.2 +
  // 0.3) + 10 = 160. Compounding would give 166, and adding the 10 first 165. The mana entry is of
  // another type and is ignored.
  EXPECT_FLOAT_EQ(list.Fold<TotalHealthModification>(100), 160);

  using D = DamageType;
  for (DamagePair pair : {DamagePair{D::Slash, 3}, {D::Slash, 2}, {D::Fire, 4}})
    list.Add<AdditionalArmourModification>().DamagePair = pair;
  const DamagePair base[] = {{D::Slash, 10}, {D::Pierce, 5}};
  // The first slash addition goes into the base row, 10 + 3 = 13. The second stays a row of its
  // own, as does fire, which has no base row to join. Base rows come first, then the rest in the
  // order they were added.
  EXPECT_EQ(MergeArmour(base, list),
            (std::vector<DamagePair>{{D::Slash, 13}, {D::Pierce, 5}, {D::Slash, 2}, {D::Fire, 4}}));

  StaminaCostModification cheaperRolls;
  cheaperRolls.Action = StaminaAction::Roll;
  cheaperRolls.ExcludedWeaponCategory = ItemCategory::Armour;
  // A modification for rolls also covers stepping back, but not kicks.
  EXPECT_TRUE(cheaperRolls.AppliesTo(StaminaAction::StepBack, nullptr));
  EXPECT_FALSE(cheaperRolls.AppliesTo(StaminaAction::Kick, nullptr));
  EXPECT_FALSE(cheaperRolls.AppliesTo(StaminaAction::Roll, Item("Item-BronzeHelmet").Get()));
  // Once a weapon category is asked for there must be an item to compare, so even Any does not
  // apply to null.
  cheaperRolls.WeaponCategory = ItemCategory::Any;
  EXPECT_FALSE(cheaperRolls.AppliesTo(StaminaAction::Roll, nullptr));
}

TEST_F(ItemDefinitions, WearLowersArmourAtItsTwoMarks) {
  const auto data =
      Define<ArmourData>("Plate", R"({"armourEfficiency": 1, "baseArmour": [{"type": "Slash", "value": 25}]})");
  const auto item = Own(data);
  // Both marks belong to the lower step: at 0.3 the armour falls to 70%, 17.5, and at 0.001 to
  // 30%, 7.5. The line shows whole numbers beside the full value, here 18 and 8.
  const std::tuple<float, float, const char*> cases[] = {{0.3001f, 25, "Armour: 25"},
                                                         {0.3f, 17.5f, "Armour: 25 18"},
                                                         {0.0011f, 17.5f, "Armour: 25 18"},
                                                         {0.001f, 7.5f, "Armour: 25 8"}};
  for (auto [durability, armour, line] : cases) {
    *item->Durability() = durability;
    EXPECT_FLOAT_EQ(data->GetArmourReducedByDurability(item)[0].Armour, armour);
    const Texts lines = Read(item->LocalizedStats());
    EXPECT_EQ(lines[0], line);
    // The advice to repair is the last line, and it appears as soon as the first mark is reached.
    EXPECT_EQ(lines.back().contains("repaired"), armour < 25);
  }
}

TEST_F(ItemDefinitions, ArmourShowsItsModifiersAndWhatLevelsAdd) {
  const auto data = Define<ArmourData>("Plate", R"({"baseArmour": [{"type": "Slash", "value": 10},
      {"type": "Burn", "value": 2, "duration": 3}], "armourEfficiency": 0.5})");
  const auto item = Own(data);
  Define<Mod_Strength>("Strong", R"({"addFlat": 2.5, "addPercent": -0.125})")->InitializeNewModifier(*item);
  Define<Mod_Weight>("Silent", R"({"weightPercentage": 1.125})")->InitializeNewModifier(*item);
  item->ModifiersData()[0]->Lock(*item);
  data->AddOrUpdateLevelUpModifiers(*item);
  // Burning shows 2 times 3 s = 6. The strength of 2.5 shows as 2, since halves go to the even
  // number. The weight modifier has no line of its own but is counted in "Modifiers: 2". Nothing
  // is gained by enhancing yet, so that part is absent.
  EXPECT_EQ(Read(item->LocalizedStats()),
            (Texts{"Armour: 4", "Armour efficiency: 50%", "Against slash: 10", "Against burning: 6", "--", "[lock]",
                   "Strength: +2", "Strength: -12.5%", "--", "Modifiers: 2"}));
  // The factor 1.125 comes out as 1.12, so the mass is rounded to two places.
  EXPECT_FLOAT_EQ(data->CalculateMass(item), 1.12f);

  auto& level = *item->ExperienceLevel();
  level.Experience = level.CalculateExperience(4);
  // Has to follow the change of experience, as the additions checked below come from these
  // modifiers.
  data->AddOrUpdateLevelUpModifiers(*item);
  EXPECT_EQ(item->Level()->Value(), 4);
  // Level 4 is three levels above the first, at 5 armour each: 10 + 15 = 25. Durability gains 1 a
  // level, hence 103.
  EXPECT_EQ(data->CalculateModifiedArmour(item)[0].Value, 25);
  EXPECT_EQ(data->CalculateDurability(item), 103);
  const Texts lines = Read(item->LocalizedStats());
  EXPECT_EQ(Texts(lines.end() - 4, lines.end()),
            (Texts{"Gained by enhancing", "Durability: +3", "Against slash: +15", "Against burning: +15"}));
  // The second argument is the experience still to be added, not the total, so the current amount
  // is taken off. Going on to level 6 makes five gains of 5, and burning rises from 6 + 15 = 21 to
  // 6 + 25 = 31.
  const auto rows = data->GetLevelUpModifiersStats(*item, level.CalculateExperience(6) - level.Experience);
  ASSERT_EQ(rows.size(), 3u);
  EXPECT_EQ(rows[2].FormattedValue + ">" + rows[2].FormattedPreviewValue, "21>31");

  std::vector<DamageType> elements;
  ItemElements::CollectElements(item, elements);
  // Slash is not collected as an element, and repeats are kept.
  EXPECT_EQ(elements, std::vector(2, DamageType::Burn));
}

TEST_F(ItemDefinitions, EnhancingAddsToAllThatAWeaponDealsAndMakesNothingLast) {
  const auto data = Define<WeaponData>("Ember", R"({"baseDamage": [{"type": "Slash", "value": 10},
      {"type": "Burn", "value": 4, "duration": 3}]})");
  const auto plain = Own(data), enhanced = Own(data);
  enhanced->ExperienceLevel()->Experience = enhanced->ExperienceLevel()->CalculateExperience(6);
  data->AddOrUpdateLevelUpModifiers(*enhanced);
  // Both items share one definition and differ only in experience, so any difference comes from
  // the level. The rows are compared by index, which needs the same two rows in both.
  const auto before = data->CalculateModifiedDamage(plain), after = data->CalculateModifiedDamage(enhanced);
  ASSERT_TRUE(before.size() == 2 && after.size() == 2);
  for (size_t i = 0; i < 2; ++i) {
    EXPECT_GT(after[i].Value, before[i].Value) << i;
    EXPECT_EQ(after[i].Duration, before[i].Duration) << i;
  }
}

TEST_F(ItemDefinitions, AFlaskHealsByItsModifiersAndItsLevel) {
  const auto data = Define<HealPotionData>("Flask");
  const auto item = Own(data);
  Define<Mod_PotionBase>("Brew",
                         R"({"addInstantRegenPercent": 0.2, "addRegenPerDuration": 5, "addDurationPercent": -0.25})")
      ->InitializeNewModifier(*item);
  // Only the first three lines matter here. The duration modifier of -25% leaves 3 s, and 5 health
  // a second over that time makes 15.
  Texts lines = Read(item->LocalizedStats());
  lines.resize(3);
  EXPECT_EQ(lines, (Texts{"Sips: 3/3", "Heals 6 health at once", "Heals 15 health over 3 s"}));
  EXPECT_EQ(Read(Make<ItemDataAsInventoryItem>(data)->LocalizedStats())[0], "Sips: 3/3") << "as one will get it";
  EXPECT_EQ(item->ModifiersData()[0]->GetLocalizedStats(*item)[2].Entry, Name("n-stat-positive")) << "sooner is better";

  data->AddOrUpdateLevelUpModifiers(*item);
  // Here the experience is set after the level-up modifiers were updated, yet the amounts follow
  // it: the flask takes its level directly. Two levels add 10 to each, so 6 becomes 16 and 15
  // becomes 25.
  item->ExperienceLevel()->Experience = item->ExperienceLevel()->CalculateExperience(3);
  EXPECT_FLOAT_EQ(data->CalculateInstantHealAmount(item), 16);
  EXPECT_FLOAT_EQ(data->CalculateHealPerDuration(item), 25);

  int sips = 0;
  // Taking off a share again and again gathers rounding errors, so this also shows that they
  // neither cost the last sip nor grant a fourth.
  for (; data->HasSip(item); ++sips) *item->Capacity() -= data->SipShare();
  EXPECT_EQ(sips, 3);
}

TEST_F(ItemDefinitions, ASetCountsPiecesAndChoices) {
  const auto set =
      Define<EquipmentSetData>("Set", R"({"sortingOrder": 5, "requiredEquipment": ["Item-BronzeHelmet", null],
      "requiredChoices": [{"anyOf": ["Item-BronzeGreaves", "Item-LinenCuirass"]}, {"anyOf": []}]})");
  // The null piece and the choice with nothing to choose from do not count, which leaves the
  // helmet and one choice.
  EXPECT_EQ(set->RequirementCount(), 2);
  EXPECT_EQ(set->MetRequirementCount([](EquipmentData& piece) { return piece.ItemCategory() != ItemCategory::Helmet; }),
            1);
  // One piece out of a choice is enough: the greaves are refused, but the cuirass meets it.
  EXPECT_TRUE(set->IsComplete([](EquipmentData& piece) { return piece.ItemCategory() != ItemCategory::Boots; }));
  // With nothing required a set is never complete, even if every piece would be accepted.
  EXPECT_FALSE(Define<EquipmentSetData>("Empty")->IsComplete([](EquipmentData&) { return true; }));

  const auto early =
      Define<EquipmentSetData>("Early", R"({"requiredEquipment": ["Item-BronzeHelmet", "Item-BronzeHelmet"]})");
  const auto twin = Assets::Copy(*set);
  auto index = EquipmentSetData::IndexByEquipment(std::vector{set, early, twin});
  // Sets are sorted by their sortingOrder, so `early` with the default comes before the two with
  // 5, and those keep the order they were passed in. `early` names the helmet twice but is listed
  // once.
  EXPECT_EQ(index[Load<EquipmentData>("Item-BronzeHelmet")], (std::vector{early, set, twin}));
}

TEST(ItemContentCheck, WritesAGuidIntoEachRecordOfAPersistentPickUpThatHasNone) {
  TempFolder folder;
  std::filesystem::create_directory(folder / "scenes");
  std::ofstream(folder / "scenes/land.json") << R"([{"$type": "Land", "$name": "Land", "squares": ["Land-Start"]},
    {"$type": "LandSquare", "$name": "Land-Start", "scene": "Start", "from": [-9, -9], "to": [9, 9]}])";
  std::ofstream(folder / "scenes/start.json") << R"({"$type": "Scene", "$name": "Start", "roots": [
    {"name": "twins", "at": [[0, 0], [3, 0]], "components": [{"$type": "InteractablePickUp", "persistent": true}]},
    {"name": "key", "components": [{"$type": "InteractablePickUp", "persistent": true}]},
    {"name": "misspelt", "components": [{"$type": "InteractablePickUp", "persistent": true, "guid": "?"}]},
    {"name": "coin", "components": [{"$type": "InteractablePickUp"}]}]})";
  // Guids go to records, not to placed objects: "twins" stands in two places but gets one, and
  // "key" the other. "misspelt" already has a text there, which is left alone, and "coin" is not
  // persistent.
  EXPECT_EQ(ContentCheck::Run(folder.Path, true).NewGuids, 2);
  // The second run reads the files as the first one left them, so it would complain if the new
  // guids had not been written.
  const auto problems = ContentCheck::Run(folder.Path).Problems;
  Assets::DropAll();
  for (auto& problem : problems)
    EXPECT_TRUE(problem.contains("misspelt") || problem.contains("another object of this name")) << problem;
}
