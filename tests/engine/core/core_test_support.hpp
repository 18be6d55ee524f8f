// Classes for the core's tests, and a fixture that checks after each test that none of their objects lives on and no
// logged message is left over.
#pragma once
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <string>
#include <vector>

#include "engine/core/core.hpp"
#include "engine/core/log.hpp"
#include "tests/allocations.hpp"
#include "tests/logged.hpp"

inline std::vector<std::string> logged;

template <class E, class F> bool Throws(F f) {
  try {
    f();
  } catch (const E&) { return true; }
  return false;
}

inline void Frames(int n = 1, double seconds = 0.1) {
  while (n--) FrameLoop::Step(seconds);
}

// Runs `f` in a child process and lets it exit; returns its exit status, or minus the signal that ended it.
template <class F> int InProcess(F f) {
  std::fflush(nullptr);
  pid_t child = fork();
  if (!child) {
    if (!std::freopen("/dev/null", "w", stderr)) std::abort();
    f();
    std::exit(0);
  }
  int status = 0;
  waitpid(child, &status, 0);
  return WIFSIGNALED(status) ? -WTERMSIG(status) : WEXITSTATUS(status);
}

struct Thing : Entity {  // its text is on the heap, so that the sanitizer notices any use after it is freed
  using Entity::Entity;
  static inline int Live = 0;
  std::string Name = "a name that is too long for a short string";
  int Hp = 10;
  Thing() { ++Live; }
  explicit Thing(Entity* whole) : Entity(whole) { ++Live; }
  ~Thing() override {
    --Live;
    Name = "gone";
  }
  Event<int> Hit;
  Task<> Running;
  Task<> Rest(int frames = 1) {
    while (frames--) co_await Wait::NextFrame();
    Hp += int(Name.size()) > 0;
  }
  Task<int> Count(int frames) {
    for (int i = 0; i < frames; ++i) co_await Wait::NextFrame();
    co_return frames;
  }
  void OnHit(int n) { Hp -= n; }
};
struct IDamager {
  virtual ~IDamager() = default;
  virtual int Power() = 0;
};
struct IHealer {
  virtual ~IHealer() = default;
  virtual int Heal() = 0;
};
struct Sword : Thing, IDamager {
  int Power() override { return 3; }
};
struct Offer : Shared, IDamager {
  static inline int Live = 0;
  std::string Text = "an offer whose text is too long for a short string";
  Event<> Sold;
  int Sales = 0;
  Offer() { ++Live; }
  ~Offer() override {
    --Live;
    Text = "gone";
  }
  int Power() override { return int(Text.size()); }
  void Sell() {
    Sold.Raise();
    ++Sales;
  }
};

inline bool expectNothing;  // true: the process exits with 9 if a Thing or Offer is still alive at its very end

inline Task<> Rest(int frames) {
  while (frames--) co_await Wait::NextFrame();
}

inline std::vector<std::string> order;
struct Teller : Thing {
  CompletionSource<int> Ready{this};
  Task<> Tell(std::string who) {
    Finally f{[&] { order.push_back(who + " cleans"); }};
    order.push_back(who + " " + std::to_string(co_await Ready.Task()));
  }
};

struct State : Thing {  // an enemy's state: a part on the heap with a plain reference back
  Thing& Enemy;
  State(Thing& e) : Thing(&e), Enemy(e) {}
  ~State() override { Enemy.Hp = 0; }  // the enemy's memory must still be there
  Task<> Attack() {
    co_await Wait::NextFrame();
    Enemy.Hp += 100;
  }
};
struct Enemy : Thing {
  Thing Factors{this};  // a part by value
  std::vector<std::unique_ptr<State>> States;
};
struct Sleeper : Thing {
  Task<> Deep(int n) {
    Finally f{[&] { order.push_back("clean " + std::to_string(n)); }};
    if (n) co_await Deep(n - 1);
    while (Hp) co_await Wait::NextFrame();
    order.push_back("never");
  }
};

class Core : public testing::Test {
 protected:
  void SetUp() override { order.clear(); }
  void TearDown() override {
    FrameLoop::End();
    EXPECT_EQ(Thing::Live, 0);
    EXPECT_EQ(Offer::Live, 0);
    EXPECT_EQ(logged, std::vector<std::string>());
    Thing::Live = Offer::Live = 0;
    logged.clear();
    TakeErrors();
  }

 private:
  LogListener _listener{[](const LogMessage& message) { logged.emplace_back(message.Text); }};
};
