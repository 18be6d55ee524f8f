/*
 * Checks how waits, cancel tokens and the frame loop work together. Coroutines append what they
 * reach to the shared order list, and Frames moves time on by a given number of frames. A test
 * that reads order clears it first, because it outlives the single test. The waits in seconds fit
 * frames of about a tenth of a second.
 */
#include "tests/engine/core/core_test_support.hpp"

TEST_F(Core, TokensFollowTheirSourcesAndLives) {
  CancelToken token;
  EXPECT_TRUE(!token && !token.Cancelled());
  CancelSource none;
  none.Cancel();
  EXPECT_TRUE(!none && !none.Cancelled());
  auto* t = new Thing;
  {
    // Linked takes a token, a source and an object alike. Cancelling b alone is enough to end
    // both, and it doesn't reach back to a.
    auto a = CancelSource::New(), b = CancelSource::New(), both = CancelSource::Linked(a.Token(), b, t);
    EXPECT_TRUE(a && a != b && !both.Cancelled());
    token = both.Token();
    b.Cancel();
    EXPECT_TRUE(both.Cancelled() && !a.Cancelled());
    a = {};
    EXPECT_TRUE(!a);
  }
  EXPECT_TRUE(token.Cancelled());  // readable after its source has gone
  // Linked to nothing but an object, this source is cancelled by the object's deletion, without a
  // call of Cancel.
  CancelSource life = CancelSource::Linked(t);
  EXPECT_TRUE(!life.Cancelled());
  delete t;
  EXPECT_TRUE(life.Cancelled() && CancelToken(t).Cancelled() && CancelToken(Ref<Thing>(t)).Cancelled());
}
static Task<> Step(std::string name, CancelToken t) {
  // Quiet makes a cancelled wait answer false, so the coroutine goes on and records it. The wait
  // below has no Quiet, so with a cancelled token the last line isn't reached.
  bool ok = co_await Wait::Seconds(0.25, t).Quiet();
  order.push_back(name + (ok ? " done" : " cancelled"));
  co_await Wait::NextFrame(t);
  order.push_back(name + " went on");
}
TEST_F(Core, ACancelledWaitEndsAtItsNextTurn) {
  order.clear();
  auto c = CancelSource::New();
  Step("a", c).Detach();
  Step("b", {}).Detach();
  Frames();
  c.Cancel();
  // Cancel resumes nobody by itself; a hears of it in the next frame. b's 0.25 s end in the third
  // frame and its NextFrame in the fourth.
  EXPECT_TRUE(order.empty());
  Frames(4);
  EXPECT_TRUE(order == std::vector<std::string>({"a cancelled", "b done", "b went on"}) && logged.empty());
}
TEST_F(Core, AnObjectIsATokenForItsLife) {
  auto* t = new Thing;
  Task<> wait = Wait::Seconds(100, t), until = Wait::Until(t, [] { return false; });
  delete t;
  Frames();
  EXPECT_TRUE(wait.State() == TaskState::Cancelled && until.State() == TaskState::Cancelled);
}
TEST_F(Core, WaitsLastAsLongAsTheySay) {
  int ready = 0, asked = 0;
  Task<> zero = Wait::Seconds(0), half = Wait::Seconds(0.5);
  EXPECT_THROW((void)Wait::Seconds(-1), std::invalid_argument);
  Task<> until = Wait::Until({}, [&] {
    ++asked;
    return ready > 0;
  });
  Task<> bad = Wait::Until({}, []() -> bool { throw std::runtime_error("bad question"); });
  EXPECT_TRUE(!zero.Done() && asked == 0);
  Frames();
  EXPECT_TRUE(zero.Done() && asked == 1 && !until.Done() && Throws<std::runtime_error>([&] { bad.Result(); }));
  ready = 1;
  Frames(3);
  // asked stays at 2 over three more frames: once the answer was true, the question isn't put
  // again.
  EXPECT_TRUE(until.Done() && asked == 2 && !half.Done());
  Frames();
  EXPECT_TRUE(half.Done());
}
TEST_F(Core, FrameEndComesAfterAllUpdates) {
  order.clear();
  // The closure is a temporary. Taking itself by value copies it into the coroutine's frame, where
  // it stays after the first suspension.
  [](this auto) -> Task<> {
    co_await Wait::FrameEnd();
    order.push_back("end");
    co_await Wait::FrameEnd();
    order.push_back("next end");
  }()
                       .Detach();
  [](this auto) -> Task<> {
    co_await Wait::NextFrame();
    order.push_back("update");
    co_await Wait::NextFrame();
    order.push_back("next update");
  }()
                       .Detach();
  Frames(2);
  EXPECT_TRUE(order == std::vector<std::string>({"update", "end", "next update", "next end"}));
}
TEST_F(Core, AFrameCantRunWithinAFrame) {  // it would free what the outer one still uses
#ifndef NDEBUG
  auto nested = [](this auto) -> Task<> {
    co_await Rest(1);
    Frames();
  };
  EXPECT_TRUE(InProcess([&] {
                nested().Detach();
                Frames(2);
              }) == -SIGABRT);
#endif
}
TEST_F(Core, AnIdleFrameAllocatesNothing) {
  auto* t = new Thing;
  for (int i = 0; i < 100; ++i) {
    t->Rest(1000).Detach();
    Task<>(Wait::Until(t, [] { return false; })).Detach();
  }
  // Frames before the count let containers reach their size; the ten after it must do without the
  // heap. Neither kind of wait ends within these 13 frames.
  Frames(3);
  long before = Allocations();
  Frames(10);
  EXPECT_TRUE(Allocations() == before);
  delete t;
}
TEST_F(Core, WhoStillWaitsAtTheEndIsDropped) {  // its clean-up runs, and all that it kept in memory is freed
  order.clear();
  auto* s = new Sleeper;
  auto* t = new Teller;
  s->Running = s->Deep(2);
  t->Tell("a").Detach();
  Task<>(Wait::Seconds(9)).Detach();
  [](this auto) -> Task<> { co_await Wait::FrameEnd(); }().Detach();
  delete s;
  Frames();
  FrameLoop::End();
  // The order among the clean-ups isn't checked, hence the sorting. Live is 1 because t is deleted
  // only afterwards.
  std::ranges::sort(order);
  EXPECT_TRUE(order == std::vector<std::string>({"a cleans", "clean 0", "clean 1", "clean 2"}) && Thing::Live == 1);
  delete t;
}
