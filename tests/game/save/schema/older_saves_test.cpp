// Saves of earlier versions of the game take today's form when they are read.
#include "game/core/observable_tree_serializer.hpp"
#include "game/save/schema/storage.hpp"

namespace {
const std::string Crypt = "c46fe8d8-dc9d-423b-8e2c-690a401cee6b", Chest = "11111111-2222-3333-4444-555555555555";

// Puts the sections under the tree's key, as a save has them. Reading upgrades the old forms by
// itself, so the tests call nothing in between and look at the result at once.
template <class T> void Load(T& tree, std::string_view sections) {
  const auto json = fmt::format(R"({{"{}":{}}})", tree.Key(), sections);
  ASSERT_TRUE(ObservableTreeSerializer().FromJsonOverride(json, tree, SkipStorageAll));
}

struct OlderSaves : testing::Test {
  Ptr<CharacterStorage> Character = Make<CharacterStorage>(CharacterStorage::IdOf(1));
  Progress& Hero = Character->Progress;
  int Changes = 0;

  OlderSaves() {
    Character->Changed.Add(Character.Get(), [this] { ++Changes; });
  }

  void LoadDungeon(std::string_view dungeon) {  // loads a save that has this text for the dungeon
    Load(*Character, fmt::format(R"({{"Progress":{{"Dungeons":{{"{}":{}}}}}}})", Crypt, dungeon));
  }
  // Runs the sections' Upgrade again after the reading has done so. A second run must neither
  // raise Changed nor alter the saved text, or values would move again with a later load.
  void ExpectAllIsMoved() {
    const std::string text = ObservableTreeSerializer().ToJson(*Character, SkipStorageAll);
    // Loading may have raised Changed already, so the count starts anew.
    Changes = 0;
    for (auto& section : Character->Query<PropertiesContainer>(true))
      if (auto* changed = As<IFromOlderSaves>(&section)) changed->Upgrade();
    EXPECT_EQ(Changes, 0);
    EXPECT_EQ(ObservableTreeSerializer().ToJson(*Character, SkipStorageAll), text);
  }
};
}  // namespace

TEST_F(OlderSaves, GetTheirPlainNumbersEnciphered) {
  auto shared = Make<SharedStorage>(SharedStorage::Id);
  Load(*shared, R"({"PlayerCache":{"SharedUniqueMechanics":{"CooldownCollection":{"UM_Styx":{"Charges":"3"}}}}})");
  const ChargeableTool& tool = *shared->PlayerCache.SharedUniqueMechanics.CooldownCollection.TryGetItem("UM_Styx");
  EXPECT_TRUE(tool.Charges == 3 && tool.LegacyCharges == 0);

  TextRoom room;
  Hero.PersistentMerchantStates["witch"].Seed = 5;
  // The enciphered text of 5 is taken from a live value, because the save below needs it under
  // SeedV2. The plain 0 beside it must not replace it.
  const std::string five(Hero.PersistentMerchantStates["witch"].Seed.ValueText(room));
  Load(*Character, fmt::format(R"({{"Progress":{{"MerchantStates":{{"smith":{{"Seed":"-7"}}}},
    "PersistentMerchantStates":{{"witch":{{"Seed":"0","SeedV2":{{"v":"{}"}}}}}}}}}})",
                               five));
  const MerchantState& smith = *Hero.MerchantStates.TryGetItem("smith");
  EXPECT_TRUE(smith.Seed == -7 && smith.LegacySeed == 0);
  EXPECT_EQ(Hero.PersistentMerchantStates["witch"].Seed, 5);
  ExpectAllIsMoved();
}

TEST_F(OlderSaves, MoveTheWeekOfADungeonToItsNewPlace) {
  LoadDungeon(R"({"DoorUnlocked":"True","Meta":{"HasCycle":"True","CycleId":"12",
    "Stages":{"F1S2":{"Stars":"5","HasRecord":"True","BestSeconds":"93.5","BestStars":7},
              "F2S1":{"Stars":"many"},"Stage1":{"Stars":"1"},"F3S1":"1"},
    "ClaimedTiers":{"F1T0":{"State":"True"},"F1T1":{"State":"False"},"T1":{"State":"True"}}},
    "DailyChests":{"Day":"20240305","Opened":{"{)" +
              Chest + R"(}":{"State":"true"},"lid":{"State":"True"}}}})");

  const DungeonMeta& meta = Hero.DungeonMeta[Crypt];
  EXPECT_TRUE(meta.HasCycle && meta.CycleId == 12);
  // Two of four stages remain: Stage1 has a key of another form and F3S1 is text instead of a
  // section. F2S1 stays, although its Stars can't be read and become 0.
  EXPECT_EQ(meta.Stages.Count(), 2);
  const DungeonMetaStage& stage = *meta.Stages.TryGetItem("F1S2");
  EXPECT_TRUE(stage.Stars == 5 && stage.HasRecord && stage.BestSeconds == 93.5f && stage.BestStars == 7);
  EXPECT_EQ(meta.Stages.TryGetItem("F2S1")->Stars, 0);
  // An unclaimed tier, F1T1, isn't carried over, nor is T1 with its incomplete key.
  EXPECT_EQ(meta.ClaimedTiers.Count(), 1);
  EXPECT_TRUE(meta.ClaimedTiers.TryGetItem("F1T0")->State);
  EXPECT_EQ(meta.Chests.Day, 20240305);
  EXPECT_EQ(meta.Chests.Opened.Count(), 1);
  EXPECT_TRUE(meta.Chests.Opened.TryGetItem(Chest)->State);
  ExpectAllIsMoved();
}

TEST_F(OlderSaves, DropWeeksThatSayNothingNew) {
  for (auto* old : {R"({"Meta":{"HasCycle":"False","CycleId":"12"},"DailyChests":{"Day":"0"}})",
                    R"({"Meta":{"HasCycle":"True"},"DailyChests":{}})"}) {
    LoadDungeon(old);
    // Neither a week without a cycle nor one without a CycleId makes an entry. The count is read
    // because operator[] would add one.
    EXPECT_EQ(Hero.DungeonMeta.Count(), 0) << old;
    ExpectAllIsMoved();
  }
  // The save has the week in both places: 13 in the new one wins over 12 in the old.
  Load(*Character, fmt::format(R"({{"Progress":{{"Dungeons":{{"{0}":{{"Meta":{{"HasCycle":"True","CycleId":"12"}}}}}},
    "DungeonMeta":{{"{0}":{{"HasCycle":"True","CycleId":"13"}}}}}}}})",
                               Crypt));
  EXPECT_EQ(Hero.DungeonMeta[Crypt].CycleId, 13);
}

TEST_F(OlderSaves, KeepTheExploredLandOnce) {
  // It is a format string, hence the doubled braces, and constexpr lets fmt check it while
  // compiling.
  constexpr auto* Old = R"({{"CharacterMigrateCache":{{"MapV2ToV3Cache":"{}"}},"Progress":{{"Map":{{
    "FogOfWarV2":{{"PositionsArrayJson":",3_0,4_0,-30_31"}},"FogOfWarV3":{{"PositionsArrayJson":",7_7"}}}}}}}})";
  const FogOfWarV3& fog = Hero.Map.FogOfWarV3;
  Load(*Character, fmt::format(Old, "False"));
  // Old positions are divided by 3 to whole numbers: 3_0 and 4_0 both give 1_0, and -30_31 gives
  // -10_10. They go behind the cells that were there.
  EXPECT_EQ(fog.PositionsArrayJson, ",7_7,1_0,-10_10");
  EXPECT_EQ(Hero.Map.FogOfWarV2.PositionsArrayJson, "");
  ExpectAllIsMoved();

  // With the flag set the land counts as moved, so the old positions are not added again.
  Load(*Character, fmt::format(Old, "True"));
  EXPECT_EQ(fog.PositionsArrayJson, ",7_7");
  FrameLoop::Step(6);
}
