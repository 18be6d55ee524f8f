#include "engine/core/random.hpp"

#include <gtest/gtest.h>

#include <climits>
#include <stdexcept>

TEST(Random, RepeatsFromASavedState) {
  Random::Seed(7);
  for (int i = 0; i < 5; ++i) Random::OnSphere();
  uint64_t state = Random::State();
  int number = Random::Int(0, 1'000'000);
  Vec3 point = Random::InSphere();
  Random::Seed(state);
  EXPECT_EQ(Random::Int(0, 1'000'000), number);
  EXPECT_EQ(Random::InSphere(), point);
}

TEST(Random, StaysInItsRangeAndReachesItsEnds) {
  Random::Seed(1);
  int seen[3]{};
  for (int i = 0; i < 3000; ++i) {
    ++seen[Random::Int(-1, 2) + 1];
    float value = Random::Float(-0.1f, 1e9f);
    EXPECT_TRUE(value >= -0.1f && value <= 1e9f);
  }
  for (int times : seen) EXPECT_NEAR(times, 1000, 100);
  EXPECT_EQ(Random::Int(5, 5), 5);
  EXPECT_LT(Random::Int(INT_MIN, INT_MAX), INT_MAX);
  EXPECT_EQ(Random::Float(2, 2), 2);
}

TEST(RandomStream, ASeedSettlesAllNumbers) {
  struct {
    int32_t Seed, First, Second, Thousandth;
  } const streams[] = {{0, 1559595546, 1755192844, 1297201354},       {1, 534011718, 237820880, 88617824},
                       {-5, 726643700, 610783965, 1696734645},        {INT_MAX, 1559595546, 1755192844, 1295831522},
                       {INT_MIN, 1559595546, 1755192844, 1295831522}, {24301, 394714753, 393314670, 495195196}};
  for (auto& expected : streams) {
    RandomStream stream(expected.Seed);
    EXPECT_EQ(stream.Next(), expected.First);
    EXPECT_EQ(stream.Next(), expected.Second);
    for (int i = 3; i < 1000; ++i) stream.Next();
    EXPECT_EQ(stream.Next(), expected.Thousandth);
  }
}

TEST(RandomStream, DrawsFromRanges) {
  RandomStream whole(0), ranged(0);
  EXPECT_EQ(ranged.Int(-10, 10), -10 + int(whole.Real() * 20));
  EXPECT_EQ(ranged.Int(3, 3), 3);
  EXPECT_THROW(ranged.Int(4, 3), std::invalid_argument);
}
