/*
 * Checks four parts of the saved tree: which hero a storage treats as the current one, how unsaved
 * play time gets into a tree, when a cache counts as made by another application version, and what
 * a reset of the mobile controls clears. Each test makes its own trees. The registrations of
 * UnsavedPlayTime and Application::Version belong to the whole process, however, so the tests that
 * touch them clear or restore them at their end.
 */
#include "game/save/schema/storage.hpp"

#include "engine/core/application.hpp"
#include "game/save/schema/unsaved_play_time.hpp"
#include "tests/logged.hpp"

TEST(Storage, KnowsTheHeroWhoIsPlayed) {
  Ptr<CharacterStorage> heroes[5];
  for (int i = 0; i < 5; ++i) heroes[i] = Make<CharacterStorage>(CharacterStorage::IdOf(i));
  // The range ends before heroes[4], so the valid indexes are 0 to 3.
  auto storage = std::make_unique<Storage>(Make<SharedStorage>(SharedStorage::Id), std::vector(heroes, heroes + 4));
  auto& index = storage->SharedStorage->SelectedCharacterIndex;
  int changes = 0;
  index.ValueChanged.Add(storage.get(), [&](auto&) { ++changes; });

  EXPECT_EQ(&storage->CurrentCharacterStorage(), heroes[0].Get());
  storage->SelectCharacter(*heroes[2]);
  storage->SelectCharacter(*heroes[2]);
  EXPECT_EQ(&storage->CurrentCharacterStorage(), heroes[2].Get());
  // The index goes from 0 to 2 once; selecting the same hero again is no change.
  EXPECT_EQ(changes, 1);

  storage->SelectCharacter(*heroes[4]);  // not one of the storage's heroes
  EXPECT_EQ(index, 0);
  // Both values lie just outside 0 to 3, and the current hero then falls back to the first.
  for (int damaged : {-1, 4}) {
    index = damaged;
    EXPECT_EQ(&storage->CurrentCharacterStorage(), heroes[0].Get());
  }
}

TEST(UnsavedPlayTime, IsAddedByWhoeverSavesTheTree) {
  auto tree = Make<SharedStorage>(SharedStorage::Id), other = Make<SharedStorage>(SharedStorage::Id);
  auto& played = tree->PlayerCache.CloudServices.TotalPlayedTime;
  auto saver = std::make_unique<Entity>();
  // A second registration by the same owner for the same tree replaces this one, so its callback
  // must not run.
  UnsavedPlayTime::Register(*tree, {saver.get(), [] { FAIL() << "was replaced"; }});
  UnsavedPlayTime::Register(*tree, {saver.get(), [&] { played = played + TimeSpan(0, 1, 0); }});
  UnsavedPlayTime::AccrueInto(*tree);
  UnsavedPlayTime::AccrueInto(*other);
  EXPECT_EQ(played, TimeSpan(0, 1, 0));

  // An exception from a callback doesn't leave AccrueInto, but ends up as a logged error.
  UnsavedPlayTime::Register(*other, {saver.get(), [] { throw std::runtime_error("no clock"); }});
  UnsavedPlayTime::AccrueInto(*other);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("no clock")));

  // The callback ends with its owner, so the time stays at one minute instead of growing to two.
  saver.reset();
  UnsavedPlayTime::AccrueInto(*tree);
  EXPECT_EQ(played, TimeSpan(0, 1, 0));
  UnsavedPlayTime::Reset();
}

TEST(ApplicationVersionCache, ForgetsWhatAnotherVersionDid) {
  auto shared = Make<SharedStorage>(SharedStorage::Id);
  auto& warmed = shared->PlayerCache.ShaderWarmup.World(true);
  const std::string before = std::exchange(Application::Version, "1.2.10");
  EXPECT_TRUE(warmed.IsNewAppVersion());
  warmed.SetCached();
  EXPECT_FALSE(warmed.IsNewAppVersion());
  EXPECT_TRUE(warmed.Find("1_2_10"));

  Application::Version = "1.3.0";
  EXPECT_TRUE(warmed.IsNewAppVersion());
  warmed.SetCached();
  // SetCached drops the entry of 1.2.10 when it adds that of 1.3.0, so a return to the older
  // version counts as new again.
  EXPECT_EQ(warmed.Count(), 1);
  Application::Version = "1.2.10";
  EXPECT_TRUE(warmed.IsNewAppVersion());
  Application::Version = before;
}

TEST(MobileUI, PutsControlsBackAndKeepsHowTheStickMoves) {
  auto shared = Make<SharedStorage>(SharedStorage::Id);
  MobileUI& controls = shared->Settings.MobileUI;
  controls.Scale = 1.5f;
  controls.MoveStickMode = MoveStickModes::MoveStickFixed;
  controls.MoveStickZone.OffsetMax = Vec2Int{3, 4};
  controls.MoveStick().AnchoredPosition = Vec2Int{100, 50};
  controls["Jump"].LocalScale = 2;
  controls.ResetLayout();
  // Put back means having no value of its own, not being set to some default.
  EXPECT_FALSE(controls.Scale.HasValue() || controls.MoveStickZone.OffsetMax.HasValue() ||
               controls.MoveStick().AnchoredPosition.HasValue() || controls["Jump"].LocalScale.HasValue());
  EXPECT_EQ(controls.MoveStickMode, MoveStickModes::MoveStickFixed);
  EXPECT_EQ(controls.Count(), 2);
}
