#include "engine/core/jobs.hpp"

#include "engine/core/workers.hpp"
#include "tests/allocations.hpp"
#include "tests/engine/core/core_test_support.hpp"

TEST_F(Core, AJobVisitsEachElementOnceAndThoseAfterItBeginWhenItIsDone) {
  std::vector<int> values(1000);
  int sum = 0, sumToo = 0;
  for (int round = 0; round < 200; ++round) {
    JobHandle filled = Jobs::For(1000, round % 70, [&](int i) { values[size_t(i)] += i; });
    JobHandle summed = Jobs::For(1, 1, [&](int) { sum = std::accumulate(values.begin(), values.end(), 0); }, filled);
    JobHandle summedToo =
        Jobs::For(1, 1, [&](int) { sumToo = std::accumulate(values.begin(), values.end(), 0); }, filled);
    JobHandle emptied = Jobs::For(
        1000, 100, [&](int i) { values[size_t(i)] = 0; }, Jobs::Both(std::move(summed), std::move(summedToo)));
    emptied = Jobs::For(0, 1, [](int) {}, std::move(emptied));
    emptied.Wait();
    ASSERT_EQ(sum, 499500);
    ASSERT_EQ(sumToo, 499500);
    ASSERT_EQ(std::ranges::count(values, 0), 1000);
  }
}

namespace {
struct Steers {
  virtual ~Steers() = default;
};
struct Floats {
  virtual ~Floats() = default;
  int Weight = 0;
};
struct Sinks {
  virtual ~Sinks() = default;
};
template <int> struct Ship : Steers, Floats {};
}  // namespace

TEST_F(Core, InterfacesAreFoundFromAllThreads) {
  std::vector<std::unique_ptr<Floats>> ships;  // of more classes than As can cache
  [&]<int... N>(std::integer_sequence<int, N...>) {
    (ships.push_back(std::make_unique<Ship<N>>()), ...);
  }(std::make_integer_sequence<int, 100>());
  std::atomic<int> wrong = 0;
  Jobs::For(64, 1, [&](int) {
    for (int round = 0; round < 200; ++round)
      for (auto& ship : ships)
        if (As<Steers>(ship.get()) != dynamic_cast<Steers*>(ship.get()) || As<Sinks>(ship.get())) ++wrong;
  }).Wait();
  EXPECT_EQ(wrong, 0);
}

TEST_F(Core, JobsAreDoneWithoutWorkersAndWithoutMemory) {
  for (int i = 0; i < 8; ++i) Workers::Run([] { std::this_thread::sleep_for(std::chrono::milliseconds(20)); }).Detach();
  int done = 0;
  Jobs::For(1, 1, [&](int) { ++done; }).Wait();
  long before = Allocations();
  for (int i = 0; i < 100; ++i) Jobs::For(1, 1, [&](int) { ++done; });
  EXPECT_EQ(Allocations(), before);
  EXPECT_EQ(done, 101);
  Workers::Finish();
}

TEST_F(Core, RepeatableRunsSeeJobsDoneInTheNextFrame) {
  JobHandle job = Jobs::For(1, 1, [&](int) {});
  EXPECT_TRUE(JobHandle().IsDone());
  EXPECT_FALSE(job.IsDone());
  Frames();
  EXPECT_TRUE(job.IsDone());
}
