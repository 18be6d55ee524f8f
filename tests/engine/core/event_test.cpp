/*
 * Checks callbacks, events, subscriptions and hooks, above all what happens when owners, handlers
 * or the event itself go away in the middle of a call. Handlers record their calls in a string or
 * in a Thing's Hp, so that order and number can be compared. Captured texts are too long for a
 * string's inner buffer, so a closure that is freed too early would touch freed heap memory.
 */
#include "tests/engine/core/core_test_support.hpp"

struct Victim : Thing {  // others set its callbacks, and don't reset them when they die
  Callback<void(int&)> Armour;
  std::map<std::string, Callback<float(int)>> Resists;
  int Take(int damage) {
    // Damage goes in by reference, so the armour can change it before the resistances see it. An
    // empty callback leaves it as it is.
    Armour(damage);
    float resist = 0;
    for (auto& [name, r] : Resists) resist += r(damage);
    return damage - int(resist);
  }
};
struct Shield : Thing {
  void Halve(int& damage) { damage /= 2; }
  float Resist(int) { return 1; }
  static float Always(int) { return 2; }
};
TEST_F(Core, ACallbackOfADeadOwnerDoesNothing) {
  auto* v = new Victim;
  auto* s = new Shield;
  EXPECT_TRUE(v->Take(10) == 10 && !v->Armour);
  v->Armour = {s, &Shield::Halve};
  v->Resists["method"] = {s, &Shield::Resist};
  v->Resists["closure"] = {s, [s](int) { return float(s->Hp); }};
  v->Resists["owner"] = {s, [](Shield& s, int) { return float(s.Hp); }};
  v->Resists["function"] = &Shield::Always;
  v->Resists["lambda"] = [](int n) { return n > 4 ? 1.f : 0.f; };
  // The shield halves 100 to 50; then the method takes 1, the closure and the owner form 10 each,
  // the function 2 and the lambda 1.
  EXPECT_TRUE(v->Take(100) == 50 - 1 - 10 - 10 - 2 - 1 && v->Armour.Owner() == s);
  delete s;
  Frames();
  // With the shield dead, its callbacks return zero and damage isn't halved. The function and the
  // plain lambda have no owner and go on.
  EXPECT_TRUE(v->Take(100) == 100 - 2 - 1 && !v->Armour && !v->Resists["method"](1));
  delete v;
}
TEST_F(Core, CallbacksCompareByMethodAndOwner) {
  using C = Callback<void(int)>;
  Thing a, b;
  C closure(&a, [](int) {}), copy = closure;
  void (*f)(int) = [](int) {};
  EXPECT_TRUE(C(&a, &Thing::OnHit) == C(&a, &Thing::OnHit) && C(&a, &Thing::OnHit) != C(&b, &Thing::OnHit));
  // A closure equals its own copies only; another lambda with the same text is a different
  // handler.
  EXPECT_TRUE(copy == closure && closure != C(&a, [](int) {}) && C(f) == C(f) && C() == C(nullptr) && C(f) != C());
}
TEST_F(Core, ACallbackNeedsAnOwner) {  // without one its handler would never be called
#ifndef NDEBUG
  EXPECT_TRUE(InProcess([] { Event<int>().Add(static_cast<Thing*>(nullptr), &Thing::OnHit); }) == -SIGABRT);
#endif
}
TEST_F(Core, ACallbackMayReplaceItself) {
  auto* t = new Thing;
  std::string text = "a captured text that is too long for a short string";
  Callback<int()> c(t, [&c, text] {
    // This drops the closure while it runs, so the call itself must keep it alive until `text` has
    // been read.
    c = nullptr;
    return int(text.size());
  });
  EXPECT_TRUE(c() == 51 && !c && c() == 0);
  delete t;
}

static std::string calls;
static void A(int) { calls += 'a'; }
static void B(int) { calls += 'b'; }
TEST_F(Core, HandlersAreCalledInTheirOrder) {
  Thing t;
  Event<int> e;
  calls.clear();
  e.Add(&B);
  e.Add(&t, [](int) { calls += 'c'; });
  e.Add(&A);
  e.Add(&t, &Thing::OnHit);
  e.Add(&B);
  e.Raise(2);
  EXPECT_TRUE(calls == "bcab" && t.Hp == 8);
}
TEST_F(Core, ARaiseCallsThoseWhoWereThereAtItsStart) {
  Thing t;
  Event<int> e;
  calls.clear();
  e.Add(&t, [&](int) {
    e.Remove(&A);
    e.Add(&B);
  });
  e.Add(&A);
  e.Raise(1);
  // A is still called though it was just removed, and B must wait for the next raise. That raise
  // adds a second B, which again isn't called yet.
  EXPECT_TRUE(calls == "a");
  e.Raise(1);
  EXPECT_TRUE(calls == "ab");
}
TEST_F(Core, RemoveTakesTheLastEqualHandler) {
  Thing t, other;
  Event<int> e;
  calls.clear();
  e.Add(&A);
  e.Add(&B);
  e.Add(&A);
  e.Add(&other, &Thing::OnHit);
  e.Add(&t, &Thing::OnHit);
  e.Remove(&A);
  e.Remove(&t, &Thing::OnHit);
  e.Remove(&t, &Thing::OnHit);
  e.Raise(1);
  // The later A is gone, so the order is A, B; without the first one it would be "ba". The second
  // removal for `t` finds nothing and leaves the equal method of `other` alone.
  EXPECT_TRUE(calls == "ab" && t.Hp == 10 && other.Hp == 9);
  e.Remove(&t);
  e.Clear();
  e.Raise(1);
  EXPECT_TRUE(calls == "ab");
}
struct Listener : Thing {
  virtual void OnFirst(int) { calls += '1'; }
  virtual void OnSecond(int) { calls += '2'; }
};
struct LateListener : Listener {
  void OnSecond(int) override { calls += '3'; }
};
TEST_F(Core, VirtualMethodsAreToldApart) {
  LateListener l;
  Event<int> e;
  calls.clear();
  e.Add(&l, &Listener::OnFirst);
  e.Add(&l, &Listener::OnSecond);
  e.Remove(&l, &Listener::OnFirst);
  e.Raise(1);
  // The handler that is left was added through the base class's method, but the call reaches the
  // override.
  EXPECT_TRUE(calls == "3");
}
TEST_F(Core, ADeadOwnersHandlersAreSkipped) {
  auto* t = new Thing;
  auto* u = new Thing;
  Event<int> e;
  e.Add(u, [=](int) { delete t; });
  e.Add(t, &Thing::OnHit);
  auto early = e.Subscribe(t, &Thing::OnHit);
  e.Raise(1);
  auto late = e.Subscribe(t, &Thing::OnHit);
  e.Add(t, &Thing::OnHit);
  e.Raise(1);
  // The owner died during the first raise, and handlers added for it afterwards aren't called
  // either. No frame has passed, so its Hp can still be read.
  EXPECT_TRUE(t->Hp == 10);
  delete u;
}
TEST_F(Core, ASubscriptionEndsWithItsHandle) {
  Thing t;
  Event<int> e;
  calls.clear();
  Subscription late;
  e.Add(&t, [&](int) { late = nullptr; });
  late = e.Subscribe(&t, [](int) { calls += 'l'; });
  {
    auto s = e.Subscribe(&t, [](int) { calls += 's'; });
  }
  e.Raise(1);  // removes `late`, which comes later in the list
  // Ending a subscription works even within the running raise, unlike Remove, which lets that
  // raise finish with the handler.
  EXPECT_TRUE(calls.empty());
  auto own = std::make_shared<Subscription>();
  *own = e.Subscribe(&t, [own](int) {
    *own = nullptr;
    calls += 'o';
  });
  // The handle moves into the closure, which is why this needs a function type that doesn't have
  // to be copyable.
  std::move_only_function<void()> undo = [s = e.Subscribe(&A)]() mutable { s = nullptr; };
  e.Raise(1);
  undo();
  e.Raise(1);
  EXPECT_TRUE(calls == "oa");
}
TEST_F(Core, AnEventMayDieInItsOwnRaise) {
  Thing t;
  auto e = std::make_unique<Event<std::string>>();
  std::string text = "a captured text that is too long for a short string", heard;
  e->Add(&t, [&](const std::string&) { e = nullptr; });
  e->Add(&t, [&, text](const std::string& s) { heard = s + text; });
  e->Raise("an argument that is too long for a short string");
  // The second handler still runs after the event is gone, with both the argument and its captured
  // text intact: 47 + 51 characters.
  EXPECT_TRUE(!e && heard.size() > 90);
}
TEST_F(Core, AnEventMayDieInANestedRaise) {
  Thing t;
  auto e = std::make_unique<Event<int>>();
  std::string text = "a captured text that is too long for a short string";
  int heard = 0;
  {
    Thing gone;
    e->Add(&gone, &Thing::OnHit);
  }
  e->Add(&t, [&](int depth) {
    if (depth)
      e->Raise(depth - 1);
    else
      e = nullptr;
  });
  e->Add(&t, [&, text](int) { heard += int(text.size()); });
  e->Raise(3);
  // Raise(3) nests four raises, and the innermost destroys the event. Each of the four still goes
  // on to the second handler, so it adds 51 four times.
  EXPECT_TRUE(!e && heard == 4 * 51);
}
TEST_F(Core, ArgumentsBelongToTheRaise) {
  Thing t;
  Event<std::string, int&> e;
  std::vector<std::string> all{"an element that is too long for a short string"};
  int sum = 0;
  e.Add(&t, [&](const std::string&, int& n) {
    all.clear();
    all.shrink_to_fit();
    n += 1;
  });
  e.Add(&t, [&](std::string s, int& n) { n += int(s.size()); });
  // The first handler frees the vector that this argument comes from, so the raise needs its own
  // copy of the text. The int goes by reference and collects 1 + 46.
  e.Raise(all[0], sum);
  EXPECT_TRUE(sum == 47);
}
TEST_F(Core, APlainRaiseThrowsAGuardedOneGoesOn) {
  Thing t;
  Event<int> e;
  calls.clear();
  e.Add(&A);
  e.Add(&t, [](int) { throw std::runtime_error("handler"); });
  e.Add(&B);
  EXPECT_TRUE(Throws<std::runtime_error>([&] { e.Raise(1); }) && calls == "a" && logged.empty());
  e.RaiseGuarded(1);
  EXPECT_TRUE(calls == "aab" && logged.size() == 1);
  // RaiseLogged also catches and logs, but stops at the handler that threw, so B isn't called;
  // RaiseGuarded goes on to it.
  e.RaiseLogged(1);
  EXPECT_TRUE(calls == "aaba" && logged.size() == 2);
  logged.clear();
}
struct Waker : Thing {
  Task<> OnHitLater(int n) {
    co_await Wait::NextFrame();
    Hp -= n;
  }
  Task<> Boom(int) {
    co_await Wait::NextFrame();
    throw std::runtime_error("later");
  }
};
TEST_F(Core, HandlersMayBeRoutines) {
  auto* w = new Waker;
  std::string text = "a captured text that is too long for a short string";
  Event<int> e;
  Event<Thing&> met;
  e.Add(w, &Waker::OnHitLater);
  e.Add(w, &Waker::Boom);
  e.Add(w, [](int) { return true; });
  // `this auto` takes the closure by value, so the coroutine keeps its own copy of `text`. A usual
  // lambda coroutine would refer to the closure, which e.Clear() may destroy while the routine
  // waits.
  e.Add(w, [text](this auto, Waker& self, int) -> Task<> {
    co_await Rest(1);
    self.Hp += int(text.size());
  });
  met.Add(w, [w, text](this auto, Thing&) -> Task<> {
    co_await Rest(1);
    w->Hp += int(text.size());
  });
  e.Raise(1);
  auto* other = new Thing;
  met.Raise(*other);
  // Pinned, the dead owner stays readable after the frame, until Unpin below.
  w->Pin();
  delete w;
  delete other;
  e.Clear();
  met.Clear();
  Frames();
  // The routines finish although their owner is dead: 10 - 1 + 51 + 51. The one log entry is the
  // exception from Boom.
  EXPECT_TRUE(w->Hp == 10 - 1 + 51 + 51 && logged.size() == 1);
  logged.clear();
  w->Unpin();
}
TEST_F(Core, ARaiseAllocatesNothing) {
  Thing t;
  Event<int> e;
  for (int i = 0; i < 3; ++i) e.Add(&t, &Thing::OnHit);
  long before = Allocations();
  for (int i = 0; i < 10; ++i) {
    e.Raise(1);
    e.RaiseGuarded(1);
  }
  // Twenty raises with three handlers each must not touch the heap.
  EXPECT_TRUE(Allocations() == before);
}
TEST_F(Core, DeadHandlersDontPileUp) {
  Event<int> e;
  auto o = Make<Offer>();
  for (int i = 0; i < 1000; ++i) {
    Thing t;
    e.Add(&t, [o](int) {});
  }
  long before = Allocations();
  e.Add(&A);
  // The limit is far below the thousand dead handlers, so adding one more must not copy them one
  // by one.
  EXPECT_TRUE(Allocations() - before < 9);
  o = nullptr;
  e.Raise(1);
  e.Raise(1);
  Frames();
  // Every dead handler held a pointer to the offer, so it can only go once all their closures have
  // been freed.
  EXPECT_TRUE(Offer::Live == 0);
}
TEST_F(Core, AHandlerMayHoldItsOwnSubscription) {  // to end it after the first call
  auto* t = new Thing;
  calls.clear();
  for (int i = 0; i < 2; ++i) {
    auto own = std::make_shared<Subscription>();
    *own = t->Hit.Subscribe(t, [own, text = std::string(99, 'x')](int) {
      *own = nullptr;
      // The closure owned the subscription that it has just ended, and still reads its text here.
      // The second raise finds no handler, so each of the two adds a single x.
      calls += text[9];
    });
  }
  t->Hit.Raise(1);
  t->Hit.Raise(1);
  EXPECT_TRUE(calls == "xx");
  delete t;
}
enum class Slot { First };  // names that games like to use
static int Dead() { return 1; }
static int Release() { return 2; }
static int Drop() { return 3; }
struct Named : Thing {
  // Inside a method, members of the base class hide global names. This compiles and gives 0 + 1 +
  // 2 + 3 only if the base classes don't take these names for themselves.
  int Use() { return int(Slot::First) + Dead() + Release() + Drop(); }
};
struct NamedShared : Shared {
  int Use() { return int(Slot::First) + Dead() + Release() + Drop(); }
};
TEST_F(Core, CommonNamesStayFree) {
  Named n;
  EXPECT_TRUE(n.Use() == 6 && Make<NamedShared>()->Use() == 6);
}
TEST_F(Core, HooksAnswerAndAreGuarded) {
  auto* a = new Thing;
  auto* b = new Thing;
  Hooks<bool(int)> allows;
  EXPECT_TRUE(!allows.Any(1));
  allows.Set(a, [](int) -> bool { throw std::runtime_error("hook"); });
  allows.Set(b, [](int) { return false; });
  allows.Set(b, [](Thing& t, int n) { return n < t.Hp; });  // replaces the previous handler of b
  // The hook of `a` throws in both calls; that is logged and counts as no. The answer comes from
  // `b`, whose Hp is 10, so 9 passes and 10 doesn't.
  EXPECT_TRUE(allows.Any(9) && !allows.Any(10) && logged.size() == 2);
  Hooks<float(int)> resists;
  float sum = 0;
  resists.Set(a, [](int) { return 1.f; });
  resists.Set(b, [](int) { return 2.f; });
  resists.Ask([&](float f) { sum += f; }, 1);
  resists.Remove(a);
  resists.Ask([&](float f) { sum += f; }, 1);
  // The first round adds 1 + 2, the second only the 2 of `b`.
  EXPECT_TRUE(sum == 5);
  delete b;
  EXPECT_TRUE(!allows.Any(1));
  logged.clear();
  delete a;
}
