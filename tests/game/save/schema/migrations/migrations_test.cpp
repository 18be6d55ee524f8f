/*
 * Checks that StorageEncryptionMigrations brings a loaded save into today's form: plain numbers
 * move to the enciphered values, and the old week of a dungeon moves to DungeonMeta. Each test
 * fills the old places, by hand or by loading JSON, runs Migrate and looks at the new ones. The
 * old places must be empty afterwards, which lets a second Migrate change nothing.
 */
#include "game/core/observable_tree_serializer.hpp"
#include "game/save/schema/migrations/storage_encryption_migrations.hpp"

namespace {
const std::string Crypt = "c46fe8d8-dc9d-423b-8e2c-690a401cee6b", Chest = "11111111-2222-3333-4444-555555555555";

struct MigrationsTest : testing::Test {
  std::unique_ptr<Storage> Saves = [] {
    std::vector<Ptr<CharacterStorage>> heroes;
    for (int i = 0; i < 2; ++i) heroes.push_back(Make<CharacterStorage>(CharacterStorage::IdOf(i)));
    return std::make_unique<Storage>(Make<SharedStorage>(SharedStorage::Id), heroes);
  }();
  // The second hero, so Migrate has to go through more than the first.
  Progress& Hero = Saves->CharacterStorage[1]->Progress;

  void Load(std::string_view dungeon) {  // a save that has this under the dungeon
    const auto json =
        fmt::format(R"({{"{}":{{"Progress":{{"Dungeons":{{"{}":{}}}}}}}}})", CharacterStorage::IdOf(1), Crypt, dungeon);
    ASSERT_TRUE(ObservableTreeSerializer().FromJsonOverride(json, *Saves->CharacterStorage[1], SkipStorageAll));
  }
  void Migrate() { StorageEncryptionMigrations::Migrate(*Saves); }
};
}  // namespace

TEST_F(MigrationsTest, EncipherPlainNumbersOnce) {
  ChargeableTool& tool = Saves->SharedStorage->PlayerCache.SharedUniqueMechanics.CooldownCollection["UM_Styx"];
  MerchantState &merchant = Hero.MerchantStates["smith"], &other = Hero.PersistentMerchantStates["witch"];
  tool.LegacyCharges = 3;
  merchant.LegacySeed = -7;
  other.Seed = 5;  // its plain one says 0
  Migrate();
  EXPECT_TRUE(tool.Charges == 3 && tool.LegacyCharges == 0 && merchant.Seed == -7 && merchant.LegacySeed == 0);
  // The plain 0 counts as nothing to move and leaves the 5 alone.
  EXPECT_EQ(other.Seed, 5);

  int changes = 0;
  for (PropertiesContainer* tree : {(PropertiesContainer*)Saves->SharedStorage.Get(), (PropertiesContainer*)&Hero})
    tree->Changed.Add(Saves.get(), [&] { ++changes; });
  Migrate();
  EXPECT_EQ(changes, 0);
}

TEST_F(MigrationsTest, MoveTheWeekOfADungeonToItsNewPlace) {
  const std::string old = R"({"DoorUnlocked":"True","Meta":{"HasCycle":"True","CycleId":"12",
    "Stages":{"F1S2":{"Stars":"5","HasRecord":"True","BestSeconds":"93.5","BestStars":7},
              "F2S1":{"Stars":"many"},"Stage1":{"Stars":"1"},"F3S1":"1"},
    "ClaimedTiers":{"F1T0":{"State":"True"},"F1T1":{"State":"False"},"T1":{"State":"True"}}},
    "DailyChests":{"Day":"20240305","Opened":{"{)" +
                          Chest + R"(}":{"State":"true"},"lid":{"State":"True"}}}})";
  Load(old);
  // Saving leaves out the old section even before Migrate has moved it.
  EXPECT_FALSE(ObservableTreeSerializer().ToJson(Hero).contains("\"DailyChests\""));
  Migrate();

  const DungeonMeta& meta = Hero.DungeonMeta[Crypt];
  EXPECT_TRUE(meta.HasCycle && meta.CycleId == 12);
  // F1S2 and F2S1 are left: Stage1 isn't a key of that form, and F3S1 holds text where a section
  // belongs. Stars that can't be read, such as "many", become 0.
  EXPECT_EQ(meta.Stages.Count(), 2);
  const DungeonMetaStage& stage = *meta.Stages.TryGetItem("F1S2");
  EXPECT_TRUE(stage.Stars == 5 && stage.HasRecord && stage.BestSeconds == 93.5f && stage.BestStars == 7);
  EXPECT_EQ(meta.Stages.TryGetItem("F2S1")->Stars, 0);
  // F1T1 was not claimed and T1 lacks the first part of the key, so just F1T0 is left.
  EXPECT_EQ(meta.ClaimedTiers.Count(), 1);
  EXPECT_TRUE(meta.ClaimedTiers.TryGetItem("F1T0")->State);
  EXPECT_EQ(meta.Chests.Day, 20240305);
  EXPECT_EQ(meta.Chests.Opened.Count(), 1);
  // The old key stands in braces and is found without them, while lid is no Guid and is dropped.
  EXPECT_TRUE(meta.Chests.Opened.TryGetItem(Chest)->State);

  Hero.DungeonMeta[Crypt].CycleId = 13;
  Hero.DungeonMeta[Crypt].Chests.Day = 20240312;
  Migrate();  // nothing is left to move
  EXPECT_EQ(meta.CycleId, 13);
  EXPECT_TRUE(Hero.Dungeons[Crypt].LegacyMeta.Json.empty() && Hero.Dungeons[Crypt].LegacyDailyChests.Json.empty());
}

TEST_F(MigrationsTest, DropOldWeeksThatSayNothingNew) {
  for (auto* old : {R"({"Meta":{"HasCycle":"False","CycleId":"12"},"DailyChests":{"Day":"0"}})",
                    R"({"Meta":{"HasCycle":"True"},"DailyChests":{}})"}) {
    Load(old);
    Migrate();
    // Asks for the count, as DungeonMeta[Crypt] would create the entry.
    EXPECT_EQ(Hero.DungeonMeta.Count(), 0) << old;
    EXPECT_TRUE(Hero.Dungeons[Crypt].LegacyMeta.Json.empty()) << old;
  }

  Load("{}");
  // A week that is already in the new place wins, so CycleId stays 0 and doesn't become 12. The
  // broken text is dropped too.
  Hero.DungeonMeta[Crypt].HasCycle = true;
  Hero.Dungeons[Crypt].LegacyMeta.Json = R"({"HasCycle":"True","CycleId":"12"})";
  Hero.Dungeons[Crypt].LegacyDailyChests.Json = "{";
  Migrate();
  EXPECT_EQ(Hero.DungeonMeta[Crypt].CycleId, 0);
  EXPECT_TRUE(Hero.Dungeons[Crypt].LegacyMeta.Json.empty() && Hero.Dungeons[Crypt].LegacyDailyChests.Json.empty());
}
