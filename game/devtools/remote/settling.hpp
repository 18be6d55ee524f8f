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

// The game is at rest when nothing loads and a living hero takes input or stands in the main menu, for five seconds and
// thirty frames. A hero who dies meanwhile isn't revived: the wait goes on until he has respawned.
class Settling {
 public:
  struct Expectation {  // the state before the command, and the changes that it should cause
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

  // To be called once a frame. Returns a summary when the game is at rest, nullopt before; throws if it takes too long.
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

std::string NamesOfOpenWindows();  // from the bottom up, separated by commas
bool IsAWindowFading();            // whether a window is opening, closing or otherwise blocked
bool HasAnythingJustCome();        // whether a control, or the focus, has just appeared
