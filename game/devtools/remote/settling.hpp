// Watches the game after a command until it has come to rest.
#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"

class Player;
class WindowBase;

// At rest is: nothing loads, and a living hero takes input, for five seconds and thirty frames. A hero who dies
// meanwhile isn't revived: the wait goes on until he is back at his fountain.
class Settling {
 public:
  struct Expectation {  // how it was before the command, and what that is to bring
    Ref<Player> HeroBefore;
    int SceneChangesBefore = 0;
    double IssuedAt = 0;
    bool NewHero = false;
    bool Grace = true;  // a load may take a few seconds to begin
    std::optional<Vec3> Target;
    bool IsBrief = false;  // the first quiet frames are enough
  };
  struct TimeoutException : std::runtime_error {
    using runtime_error::runtime_error;
  };

  Settling(std::string id, Expectation expectation);

  // Once a frame. Gives a summary of the game when it rests; throws when the wait is given up.
  std::optional<std::string> Step(int sceneChanges, double deadline);

  static bool IsLoadingScreenShown();

 private:
  std::vector<std::string_view> Busy();
  void DeclineRevive();
  void WaitForMenuHero();
  bool IsHeroBefore() const;
  std::optional<float> DistanceToTarget() const;
  std::string Summary() const;

  std::string _id;
  Expectation _expectation;
  double _startedAt;
  std::optional<double> _quietSince, _menuHeroWaitSince;
  uint64_t _quietFrame = 0;
  bool _activitySeen = false;
  int _deaths = 0;
  Ref<Player> _deadHero;
  std::optional<std::string> _waitingFor;
};

std::string NamesOfOpenWindows();  // the lowest first, with commas between them
bool IsAWindowFading();            // in or out, or one of its panels
bool HasAnythingJustCome();        // of what could be pressed
