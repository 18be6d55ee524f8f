/*
 * Checks random choices and the helpers around them: ranges, chances, weighted collections,
 * clamped reads and stored seeds. Edge cases use a stream picked so that its next number is known,
 * while shares are counted over 4000 draws from a fixed seed, so the results repeat from run to
 * run. The last test covers the JSON form of collections and ranges.
 */
#include "game/core/random_picks.hpp"

#include <gtest/gtest.h>

#include "game/core/collection_extensions.hpp"
#include "game/core/random_collection.hpp"
#include "game/core/ranged_float.hpp"
#include "game/core/seeded_rng.hpp"

namespace {
// Returns a stream whose next real number lies within the bounds.
RandomStream Drawing(double from, double to) {
  // Tries seeds in turn and returns a new stream from the one that fits, since testing it has used
  // up its first number. Narrow bounds take long: a width of 0.0001 needs some ten thousand seeds.
  for (int32_t seed = 0;; ++seed)
    if (double next = RandomStream(seed).Real(); next >= from && next <= to) return RandomStream(seed);
}
// The result of pick is used as an index, so it must be 0 to 3.
template <class F> std::vector<int> Counts(F pick) {
  std::vector<int> counts(4);
  Random::Seed(1);
  for (int i = 0; i < 4000; ++i) ++counts[size_t(pick())];
  return counts;
}
}  // namespace

TEST(RangedFloat, IsKeptInOrder) {
  EXPECT_EQ(RangedFloat(3, 1), RangedFloat(1, 3));
  EXPECT_EQ(RangedFloat(1, 3) * -2, RangedFloat(-6, -2));
  RangedFloat range(2, 6);
  EXPECT_TRUE(range.Lerp(1.5f) == 6 && range.Middle() == 4 && range.Contains(6) && !range.Contains(6.1f));
}

TEST(RangedFloat, GivesValuesFromWithin) {
  RangedFloat range(2, 4);
  auto half = Drawing(0.4999, 0.5001), other = half;
  EXPECT_NEAR(range.GetRandom(&half), 3, 0.01f);
  // The function reshapes the draw. Its 7 lies beyond the range, so the result stops at the upper
  // end, 4.
  EXPECT_EQ(range.GetRandom(&other, [](float) { return 7.f; }), 4);
  // Halves are rounded to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
  EXPECT_EQ(RangedFloat(2.5f).GetRandomInt(), 2);
  EXPECT_EQ(RangedFloat(3.5f).GetRandomInt(), 4);
  for (int i = 0; i < 100; ++i) EXPECT_TRUE(range.Contains(range.GetRandom()));
}

TEST(ProbabilitiesUtils, NothingAndCertaintyAreExact) {
  using ProbabilitiesUtils::DoExperiment;
  EXPECT_FALSE(DoExperiment(0.0, 0.0));
  // With two numbers the draw comes first and the chance second, so 0.26 misses a chance of 0.25.
  // With a stream the chance comes first.
  EXPECT_TRUE(DoExperiment(1.0, 1.0) && DoExperiment(0.25, 0.25) && !DoExperiment(0.26, 0.25));
  auto low = Drawing(0, 0.1), high = Drawing(0.9, 1);
  EXPECT_TRUE(DoExperiment(0.5, &low) && !DoExperiment(0.5, &high));
}

TEST(RandomCollection, PicksByWeight) {
  RandomCollection<int> items{{{1, 1}, {2, 0}, {3, 3}}};
  // The weights 1, 0 and 3 add up to 4, so item 1 owns the draws up to and including 1 / 4. Just
  // above that, item 2 with its zero weight is passed over and 3 is picked.
  auto atBoundary = Drawing(0.2499, 0.25), above = Drawing(0.2501, 0.26);
  EXPECT_EQ(items.RandomOrDefault(&atBoundary), 1);
  EXPECT_EQ(items.RandomOrDefault(&above), 3);
  auto counts = Counts([&] { return items.RandomOrDefault(); });
  EXPECT_NEAR(counts[1], 1000, 100);
  EXPECT_EQ(counts[0] + counts[2], 0);
  EXPECT_EQ(items.RandomOrDefault(nullptr, [](int item) { return item > 3; }), 0);
  EXPECT_EQ((RandomCollection<int>{{{1, 2}, {2, -1}}}.TotalWeight()), 1);
  auto texts = items.CastTo<std::string>([](int item) { return std::to_string(item); });
  EXPECT_EQ(texts.RandomOrDefault(nullptr, [](auto& item) { return item == "3"; }), "3");
}

TEST(RandomPicks, AreUniformOrByWeight) {
  std::vector<int> list{1, 2, 3};
  for (int i = 1; i < 4; ++i) EXPECT_NEAR(Counts([&] { return RandomItem(list); })[size_t(i)], 1333, 120);
  auto weight = [](int item) { return item == 2 ? 0.f : 1.f; };
  auto counts = Counts([&] { return RandomOrDefault(list, weight); });
  EXPECT_TRUE(counts[2] == 0 && counts[1] > 1800 && counts[3] > 1800);
  EXPECT_EQ(RandomOrDefault(list, [](int) { return 0.f; }), 0);
  EXPECT_EQ(RandomOrDefault(std::vector<int>()), 0);
  EXPECT_THROW(RandomItem(std::vector<int>()), std::out_of_range);
  EXPECT_EQ(RandomOrDefault(list, [](int item) { return item == 3 ? 5.f : -9.f; }), 3);  // the weights' sum is below 0
}

TEST(RandomPicks, AvoidThePreviousOne) {
  std::vector<int> pair{1, 2}, equal{5, 5}, one{7}, none;
  int last = 1;
  Random::Seed(3);
  for (int i = 0, before = last; i < 50; ++i, before = last) EXPECT_NE(GetRandomNotPrevious(pair, last), before);
  last = 5;
  EXPECT_EQ(GetRandomNotPrevious(equal, last), 5);
  // With a single item or none, last isn't updated, which is why it is still 5 at the end.
  EXPECT_EQ(GetRandomNotPrevious(one, last), 7);
  EXPECT_EQ(GetRandomNotPrevious(none, last), 0);
  EXPECT_EQ(last, 5);
}

TEST(CollectionExtensions, ReadBeyondTheEnds) {
  std::vector<float> levels{0.1f, 0.2f, 0.3f}, none;
  EXPECT_EQ(*TryGetItemClamped(levels, -5), 0.1f);
  EXPECT_EQ(GetItemClampedOrDefault(levels, 10), 0.3f);
  EXPECT_EQ(TryGetItemClamped(none, 0), nullptr);
  EXPECT_EQ(GetItemClampedOrDefault(none, 0, 7), 7);
  EXPECT_TRUE(AddUnique(none, 1) && !AddUnique(none, 1) && none.size() == 1);
}

TEST(SeededRng, RepeatsFromAStoredSeedAndMovesOn) {
  EXPECT_EQ(SeededRng::Fnv1a(24301, "abc", "", 0), 875944114);
  EXPECT_NE(SeededRng::Fnv1a(1, "ä", "", 0), SeededRng::Fnv1a(1, "a", "", 0));
  // A second has 10,000,000 ticks, so -2.5 seconds become -2: the cut goes towards zero.
  EXPECT_EQ(SeededRng::TruncateToSeconds(-25'000'000), -20'000'000);

  auto stored = [](int seed = 0) { return Make<ObservableProperty<int>>("Seed", seed); };
  auto draw = [](IObservableProperty<int>& seed, const char* id = "hero") {
    return SeededRng::CreateAndRotate(seed, "loot-chest", id, 5).Next();
  };
  auto never = stored(), reloaded = stored(), known = stored(SeededRng::DeterministicSeed("loot-chest", "hero", 5));
  const int first = draw(*never);
  // A stored 0 means that there is no seed yet, so the deterministic one is used, and the draw
  // equals that of known, which starts with it. The rotation then stores another seed, from which
  // the following draws go on.
  EXPECT_TRUE(draw(*reloaded) == first && draw(*known) == first && *never != 0);
  EXPECT_EQ(draw(*reloaded), draw(*never));
  EXPECT_NE(draw(*stored(), "another hero"), first);
  EXPECT_NE(draw(*never), first);
}

TEST(RandomPicks, AreWrittenInFilesAsListsWithTheirWeights) {
  using Words = RandomCollection<std::optional<std::string>>;
  // In JSON the weight comes before the item, the other way round than in the constructor.
  std::string text = R"([[2,"sword"],[0.5,null]])";
  auto words = ReadJson<Words>(text);
  EXPECT_EQ(words.TotalWeight(), 2.5f);
  EXPECT_EQ(words.Items[0].Item, "sword");
  EXPECT_EQ(WriteJson(words), text);
  EXPECT_THROW(ReadJson<Words>(R"([["sword",2]])"), std::runtime_error);

  auto ranges = ReadJson<std::vector<RangedFloat>>("[3,[1,2]]");
  EXPECT_EQ(ranges, (std::vector<RangedFloat>{3, {1, 2}}));
  EXPECT_EQ(WriteJson(ranges), "[3,[1,2]]");
}
