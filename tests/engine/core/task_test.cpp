#include "tests/engine/core/core_test_support.hpp"

TEST_F(Core, ARoutineStartsAtOnceAndMayEndInsideTheCall) {
  Thing t;
  auto task = t.Rest(0);
  EXPECT_TRUE(task.State() == TaskState::Succeeded && t.Hp == 11);
}
TEST_F(Core, ATaskCanBeKeptAndReplaced) {
  auto* t = new Thing;
  t->Running = t->Rest(1);
  t->Running = t->Rest(2);
  Task<> copy = t->Running;
  EXPECT_TRUE(copy == t->Running && copy != t->Rest(0) && copy && !Task<>() && Task<>().State() == TaskState::None);
  Frames(3);
  EXPECT_TRUE(copy.Done() && t->Hp == 13);
  delete t;
}
static Task<int> AwaitField(std::shared_ptr<Task<int>> field) { co_return co_await *field; }
TEST_F(Core, AnAwaitedFieldMayBeReplaced) {
  auto* t = new Thing;
  auto field = std::make_shared<Task<int>>(t->Count(2));
  auto result = AwaitField(field);
  Frames();
  *field = t->Count(9);
  Frames(2);
  EXPECT_TRUE(result.Result() == 2);
  Frames(9);
  delete t;
}
TEST_F(Core, AnObjectMayKeepItsOwnRoutine) {  // without a leak
  auto* t = new Thing;
  t->Running = t->Rest();
  Frames(2);
  delete t;
  Frames();
  EXPECT_TRUE(Thing::Live == 0);
  t = new Thing;
  t->Running = t->Rest(2);
  delete t;
  Frames(4);
  EXPECT_TRUE(Thing::Live == 0);
}
static Task<> AddTo(Ref<Thing> sum, Task<int> t) { sum->Hp += co_await t; }
TEST_F(Core, ManyMayAwaitOneTaskAlsoLater) {
  auto* t = new Thing;
  auto three = t->Count(3);
  AddTo(t, three).Detach();
  AddTo(t, three).Detach();
  Frames(4);
  AddTo(t, three).Detach();
  EXPECT_TRUE(t->Hp == 19);
  delete t;
}
static Task<> Fail(int frames) {
  co_await Rest(frames);
  throw std::runtime_error("failed");
}
static Task<> Cancel(int frames) {
  co_await Rest(frames);
  throw Cancelled{};
}
TEST_F(Core, ATaskTellsItsState) {
  auto f = Fail(1), c = Cancel(1);
  EXPECT_TRUE(f.State() == TaskState::Running && !f.Done());
  Frames();
  EXPECT_TRUE(f.State() == TaskState::Failed && c.State() == TaskState::Cancelled && f.Done() && c.Done());
  EXPECT_TRUE(Throws<std::runtime_error>([&] { f.Result(); }) && Throws<Cancelled>([&] { c.Result(); }));
}
TEST_F(Core, AnErrorThatNobodyFetchedIsLogged) {
  Fail(0).Detach();
  Fail(1).Detach();
  Cancel(0).Detach();
  Cancel(1).Detach();
  Frames(2);
  EXPECT_TRUE(logged == std::vector<std::string>({"failed", "failed"}));
  logged.clear();
  {
    auto t = Fail(1);
    Frames(2);
    EXPECT_TRUE(logged.empty());
  }
  EXPECT_TRUE(logged.size() == 1);
  logged.clear();
  {
    auto t = Fail(1);
    Frames(2);
    EXPECT_TRUE(Throws<std::runtime_error>([&] { t.Result(); }));
  }
  EXPECT_TRUE(logged.empty());
}
struct User : Thing {
  Task<> Use(Ref<Thing> other) {
    co_await Wait::NextFrame();
    other->Hp = 0;
  }
  Task<int> Ask(Ref<Thing> other) {  // returns a value even if Use throws
    try {
      co_await Use(other);
      co_return 1;
    } catch (const std::exception&) { co_return 2; }
  }
};
TEST_F(Core, ADeadReferenceEndsARoutineSilentlyOnlyIfItsObjectIsDead) {
  auto* a = new User;
  auto* b = new Thing;
  a->Use(b).Detach();
  auto answer = a->Ask(b);
  delete b;
  Frames();
  EXPECT_TRUE(logged == std::vector<std::string>({"no living Thing"}) && answer.Result() == 2);
  logged.clear();
  a->Use(nullptr).Detach();
  delete a;
  Frames();
  EXPECT_TRUE(logged.empty());
}
TEST_F(Core, WaitersGoOnInsideTheCompletingCall) {
  order.clear();
  auto* t = new Teller;
  t->Tell("a").Detach();
  t->Tell("b").Detach();
  EXPECT_TRUE(order.empty() && t->Ready.TrySet(4) && !t->Ready.TrySet(5) && !t->Ready.TryCancel());
  EXPECT_TRUE(order == std::vector<std::string>({"a 4", "a cleans", "b 4", "b cleans"}));
  delete t;
}
TEST_F(Core, ASourceCanFailAndCancel) {
  Thing t;
  CompletionSource<int> f(&t), c(&t);
  CompletionSource v(&t);
  EXPECT_TRUE(v.TrySet() && !v.TrySet() && v.Task().State() == TaskState::Succeeded);
  EXPECT_TRUE(f.TryFail(std::make_exception_ptr(std::runtime_error("x"))) && c.TryCancel() && !(f == c));
  EXPECT_TRUE(f.Task().State() == TaskState::Failed && c.Task().State() == TaskState::Cancelled);
  EXPECT_TRUE(Throws<std::runtime_error>([&] { f.Task().Result(); }));
}
TEST_F(Core, ASourceOfADeadOwnerCancelsThoseWhoWait) {  // even if they keep that owner in memory
  order.clear();
  auto* t = new Teller;
  t->Tell("a").Detach();
  delete t;
  EXPECT_TRUE(order.empty() && !t->Ready.TrySet(1) && t->Ready.Task().State() == TaskState::Cancelled);
  Frames(2);
  EXPECT_TRUE(order == std::vector<std::string>({"a cleans"}) && Thing::Live == 0 && logged.empty());
}
static Task<bool> Waited(Task<int> t) { co_return co_await t.Quiet(); }
TEST_F(Core, ADroppedSourceCancelsThoseWhoWait) {
  auto* t = new Thing;
  Event<int> closed;
  Task<bool> waits;
  {
    CompletionSource<int> s(t);
    closed.Add(t, [s](int n) { s.TrySet(n); });
    waits = Waited(s.Task());
  }
  Frames(2);
  EXPECT_TRUE(!waits.Done());
  closed.Clear();
  Frames();
  EXPECT_TRUE(waits.Done() && !waits.Result());
  delete t;
}
TEST_F(Core, AWaiterMayDropTheSource) {
  auto* t = new Thing;
  auto s = std::make_unique<CompletionSource<int>>(t);
  [](this auto, Task<int> t, std::function<void()> drop) -> Task<> {
    co_await t;
    drop();
  }(s->Task(), [&] { s = nullptr; }).Detach();
  EXPECT_TRUE(s->TrySet(1) && !s);
  delete t;
}

struct Transition : Shared {
  std::string State = "a state that is too long for a short string";
  CompletionSource<bool> Exit{this};
  void Dispose() {
    Exit.TrySet(true);
    State += "!";
  }
};
TEST_F(Core, AWaiterMayDropTheLastPtrToTheCompleter) {
  auto t = Make<Transition>();
  auto* raw = t.Get();
  [](this auto, Task<bool> exit, std::function<void()> drop) -> Task<> {
    co_await exit;
    drop();
  }(t->Exit.Task(), [&] { t = nullptr; }).Detach();
  t->Dispose();
  EXPECT_TRUE(!t && raw->State.back() == '!');
}
struct Gate : Thing {  // stands for a part of the engine that keeps waiting routines and resumes them itself
  std::vector<Waiting> Queue;
  bool await_ready() const { return false; }
  void await_suspend(std::coroutine_handle<> h) { Queue.emplace_back(h.address()); }
  void await_resume() const {}
  void Open() {
    for (auto& w : std::exchange(Queue, {})) Resume(std::move(w));
  }
};
TEST_F(Core, WhoeverResumesARoutineOwnsIt) {
  order.clear();
  auto* gate = new Gate;
  auto* t = new Thing;
  auto pass = [](this auto, Thing&, Ref<Gate> gate, std::string who) -> Task<> {
    Finally f{[&] { order.push_back(who + " cleans"); }};
    co_await *gate;
    order.push_back(who + " passed");
  };
  pass(*t, gate, "a").Detach();
  gate->Open();
  auto waits = [](this auto, Task<> t) -> Task<bool> { co_return co_await t.Quiet(); }(pass(*t, gate, "b"));
  delete gate;
  delete t;
  Frames(2);
  EXPECT_TRUE(order == std::vector<std::string>({"a passed", "a cleans", "b cleans"}));
  EXPECT_TRUE(!waits.Result() && !Thing::Live);
}
TEST_F(Core, RoutinesReturnWhateverTheyCan) {
  struct Pair {
    int A;
    std::string B;
  };
  auto none = [](this auto) -> Task<Ptr<Offer>> { co_return {}; }();
  auto pair = [](this auto) -> Task<Pair> { co_return {1, "b"}; }();
  auto list = [](this auto) -> Task<std::vector<Ptr<Offer>>> { co_return {Make<Offer>(), nullptr}; }();
  EXPECT_TRUE(!none.Result() && pair.Result().B == "b" && list.Result().size() == 2);
}
TEST_F(Core, AwaitingNoneIsAnError) {
  auto t = [](this auto, Task<int> none) -> Task<int> { co_return co_await none; }({});
  EXPECT_TRUE(Throws<DeadObject>([&] { t.Result(); }));
}
TEST_F(Core, ALambdaRoutineKeepsWhatItCapturedAndItsObject) {
  auto* t = new Thing;
  std::string text = "a captured text that is too long for a short string";
  Ref<Thing> r = t;
  struct {
    union {
      float X, R;
    };
    float Y, Z;
  } place{{1}, 2, 3};
  [text](this auto, Thing& self) -> Task<> {
    co_await Rest(1);
    self.Hp = int(text.size());
  }(*t)
                                        .Detach();
  [place](this auto, Thing& self) -> Task<> {
    co_await Rest(1);
    self.Hp += int(place.Z);
  }(*t)
                                         .Detach();
  [r, n = 1](this auto, Thing& self) -> Task<> {
    co_await Rest(1);
    self.Hp += r ? 0 : n;
  }(*t)
                                            .Detach();
  t->Pin();
  delete t;
  text.clear();
  Frames();
  EXPECT_TRUE(t->Hp == 55);
  t->Unpin();
}
TEST_F(Core, LongChainsOfAwaitsHold) {
  struct Chain {
    static Task<int> Run(int n) {
      if (n) co_return 1 + co_await Run(n - 1);
      co_await Wait::NextFrame();
      co_return 0;
    }
  };
  auto t = Chain::Run(1000);
  Frames();
  EXPECT_TRUE(t.Result() == 1000);
}
TEST_F(Core, AllAndFirstCanBeWritten) {
  auto* t = new Thing;
  auto first = [](this auto, Thing& self, std::vector<Task<int>> all) -> Task<int> {
    CompletionSource<int> winner(&self);
    auto race = [](this auto, Task<int> t, CompletionSource<int> w) -> Task<> { w.TrySet(co_await t); };
    for (auto& t : all) race(t, winner).Detach();
    co_return co_await winner.Task();
  }(*t, {t->Count(5), t->Count(2), t->Count(3)});
  Frames(2);
  EXPECT_TRUE(first.Result() == 2);
  Frames(5);
  delete t;
}
