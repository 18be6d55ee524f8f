/*
 * Checks when an entity counts as dead and when its memory goes. Deleting one makes it dead at
 * once, so references to it turn empty, but its destructor runs in a later frame, after the
 * routines that still use it have ended. Tests therefore read deleted objects on purpose, and use
 * Thing::Live to see whether the destructor has run.
 */
#include "tests/engine/core/core_test_support.hpp"

TEST_F(Core, IdsAreUniqueAndReadableAfterDeath) {
  auto* a = new Thing;
  auto* b = new Thing;
  uint64_t id = a->Id();
  EXPECT_TRUE(id && id != b->Id());
  Ref<Thing> r = a;
  delete a;
  EXPECT_TRUE(a->Id() == id && r.Id() == id && !a->Alive());
  Frames();
  auto* c = new Thing;
  EXPECT_TRUE(c->Id() != id && !r);
  delete b;
  delete c;
}
TEST_F(Core, NothingIsFreedDuringAFrame) {
  auto* a = new Thing;
  delete a;
  EXPECT_TRUE(Thing::Live == 1 && a->Name.size() > 30);
  Frames();
  EXPECT_TRUE(Thing::Live == 0);
}
TEST_F(Core, ARunningRoutineKeepsTheMemoryOfTheDead) {
  auto* a = new Thing;
  a->Rest(3).Detach();
  delete a;
  Frames(2);
  // The routine waits for three frames, so after two it still needs the object.
  EXPECT_TRUE(Thing::Live == 1);
  Frames(2);
  EXPECT_TRUE(Thing::Live == 0);
}
TEST_F(Core, AUniquePtrRespectsRoutines) {
  {
    auto a = std::make_unique<Thing>();
    a->Rest(2).Detach();
  }
  Frames();
  EXPECT_TRUE(Thing::Live == 1);
  Frames(2);
  EXPECT_TRUE(Thing::Live == 0);
}
TEST_F(Core, SiblingsMayDieTogether) {  // one keeps a task of the other's routine
  auto* a = new Thing;
  auto* b = new Thing;
  b->Running = a->Rest(0);
  a->Die();
  b->Die();
  delete b;
  delete a;
  Frames(2);
  EXPECT_TRUE(Thing::Live == 0);
}
TEST_F(Core, ARoutineMayEndBetweenDeathAndDelete) {
  auto* a = new Thing;
  a->Rest().Detach();
  // Die ends the life but leaves the memory to its owner, so the object stays until the delete,
  // even with no routine left.
  a->Die();
  Frames();
  EXPECT_TRUE(Thing::Live == 1);
  delete a;
  Frames();
  EXPECT_TRUE(Thing::Live == 0);
}
TEST_F(Core, AThrowingConstructorLeavesNothing) {
  struct Bad : Thing {
    Bad() { throw std::runtime_error("no"); }
  };
  struct BadShared : Shared {
    BadShared() {
      // The object holds a counted pointer to itself while its constructor throws.
      Ptr<BadShared> me = this;
      throw std::runtime_error("no");
    }
  };
  EXPECT_TRUE(Throws<std::runtime_error>([] { new Bad; }));
  EXPECT_TRUE(Throws<std::runtime_error>([] { Make<BadShared>(); }));
  EXPECT_TRUE(Thing::Live == 0);
}
TEST_F(Core, PartsDieWithTheirWhole) {
  auto* e = new Enemy;
  e->States.push_back(std::make_unique<State>(*e));
  Ref<State> state = e->States[0].get();
  Ref<Thing> factors = &e->Factors;
  EXPECT_TRUE(state && factors && state.Id() != factors.Id() && factors.Id() != e->Id());
  delete e;
  EXPECT_TRUE(!state && !factors);
}
TEST_F(Core, PartsKeepTheirWholeInMemory) {
  auto* e = new Enemy;
  e->States.push_back(std::make_unique<State>(*e));
  e->States[0]->Attack().Detach();
  e->Factors.Rest(2).Detach();
  delete e;
  Frames();
  // The three are the enemy, its Factors and its state. The attack resumed after the delete and
  // wrote 10 + 100 to the enemy, so a routine of a part must keep the whole in memory too.
  EXPECT_TRUE(Thing::Live == 3 && e->Hp == 110);
  Frames(2);
  EXPECT_TRUE(Thing::Live == 0);
}
TEST_F(Core, APartMayGoBeforeItsWhole) {  // a state is removed while it attacks
  auto* e = new Enemy;
  e->States.push_back(std::make_unique<State>(*e));
  Ref<State> state = e->States[0].get();
  e->States[0]->Attack().Detach();
  e->States.clear();
  EXPECT_TRUE(!state && e->Alive());
  Frames(2);
  // The enemy and its Factors are left; the state went once its attack had ended.
  EXPECT_TRUE(Thing::Live == 2);
  delete e;
}
TEST_F(Core, AnEntityByValueNamesItsWhole) {
#ifndef NDEBUG
  struct Careless : Thing {
    // Unlike Enemy's, this part isn't given its whole, so its routine can't keep the memory around
    // it. Debug builds abort on that, which needs a child process to observe.
    Thing Factors;
  };
  auto run = [] {
    auto* c = new Careless;
    c->Factors.Rest(5).Detach();
    delete c;
    Frames();
  };
  EXPECT_TRUE(InProcess(run) == -SIGABRT);
#endif
}
TEST_F(Core, WorkersMayNotTouchEntities) {
#ifndef NDEBUG
  EXPECT_TRUE(InProcess([] { std::thread([] { new Thing; }).join(); }) == -SIGABRT);
  EXPECT_TRUE(InProcess([] {
                auto o = Make<Offer>();
                // The thread's function is empty: handing it a closure that holds a Ptr, or a Task
                // as below, is enough to abort.
                std::thread([o] {}).join();
              }) == -SIGABRT);
  EXPECT_TRUE(InProcess([] {
                Task<> t = Wait::Seconds(1);
                std::thread([t] {}).join();
              }) == -SIGABRT);
#endif
}
