/*
 * Checks that random draws follow from the save: the same save gives the same numbers again, while
 * another domain, hero or first opening of the game gives others. The fixture makes a Storage with
 * two heroes and lends it to PersistedRng for the time of a test. Items are drawn for with a seed
 * of their own, SealRngSeed.
 */
#include "game/save/schema/random/persisted_rng.hpp"

#include "game/core/observable_tree_serializer.hpp"

namespace {
struct PersistedRngTest : testing::Test {
  // Static, since the provider is a plain function pointer and its lambda can capture nothing.
  static inline Ref<Storage> Current;
  std::unique_ptr<Storage> Saves = std::make_unique<Storage>(
      Make<SharedStorage>(SharedStorage::Id), std::vector{Make<CharacterStorage>(CharacterStorage::IdOf(0)),
                                                          Make<CharacterStorage>(CharacterStorage::IdOf(1))});
  PersistedRngTest() {
    Current = Saves.get();
    // Puts the test's provider in and keeps the former one in _provider, until the destructor
    // swaps them back.
    std::swap(PersistedRng::StorageProvider, _provider);
  }
  ~PersistedRngTest() override { std::swap(PersistedRng::StorageProvider, _provider); }

 private:
  Ref<Storage> (*_provider)() = [] { return Current; };
};
}  // namespace

TEST_F(PersistedRngTest, RepeatsAfterAReloadAndDiffersOtherwise) {
  ObservableTreeSerializer serializer;
  CharacterStorage& hero = *Saves->CharacterStorage[0];
  const std::string before = serializer.ToJson(hero, SkipStorageAll);
  auto draw = [](std::string_view domain = PersistedRng::DomainLootChest) { return PersistedRng::Take(domain).Next(); };
  const int first = draw(), second = draw();
  EXPECT_NE(first, second);
  EXPECT_NE(hero.Progress.RngSeeds[PersistedRng::DomainLootChest].Seed, 0);

  ASSERT_TRUE(serializer.FromJsonOverride(before, hero, SkipStorageAll));
  // A draw from another domain comes first, to show that it doesn't move the loot chest's numbers
  // on.
  EXPECT_NE(draw(PersistedRng::DomainCrafting), first);
  EXPECT_EQ(draw(), first);
  EXPECT_EQ(draw(), second);

  Saves->SelectCharacter(*Saves->CharacterStorage[1]);
  EXPECT_NE(draw(), first);
  ASSERT_TRUE(serializer.FromJsonOverride(before, hero, SkipStorageAll));
  Saves->SelectCharacter(hero);
  Saves->SharedStorage->PlayerCache.FirstGameOpenCache.FirstOpenAt = DateTime(2024, 3, 5);
  EXPECT_NE(draw(), first);
}

TEST_F(PersistedRngTest, GivesEachItemSealsOfItsOwn) {
  auto item = [](const char* key) { return Make<InventoryItemEquipment>(key); };
  auto sword = item("sword"), same = item("sword"), shield = item("shield");
  const int first = PersistedRng::TakeForItem(*sword).Next();
  EXPECT_EQ(PersistedRng::TakeForItem(*same).Next(), first);
  EXPECT_NE(PersistedRng::TakeForItem(*shield).Next(), first);
  // One draw each has moved both seeds on equally.
  EXPECT_EQ(sword->SealRngSeed, same->SealRngSeed);
  EXPECT_NE(PersistedRng::TakeForItem(*sword).Next(), first);
}
