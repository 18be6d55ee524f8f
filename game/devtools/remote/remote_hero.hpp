// Plays the hero through a virtual gamepad, as thumbs would: nothing that he does here takes another way than a
// player's.
#pragma once
#include <string>

#include "engine/scene/scene_object.hpp"
#include "game/devtools/remote/known_ways.hpp"
#include "game/devtools/remote/remote_fighter.hpp"

class IInteractable;
class NavAgent;
class OnScreenControl;
class Player;

// One routine has the controls at a time: another one, or Stop, ends it. Each gives a line that says how it went.
class RemoteHero : public Entity {
 public:
  static constexpr double GoToSeconds = 90;
  static constexpr float WithinSwordsReach = 1.9f;

  explicit RemoteHero(Component& bridge);

  Task<std::string> WalkAsync(Vec3 direction, float metres);
  Task<std::string> WanderAsync(float seconds);
  Task<std::string> AttackAsync(int count);
  Task<std::string> PressAsync(std::string control);  // "buttonWest", "dpad/up"
  // Round what is in the way. Both throw when the time is up.
  Task<std::string> GoToAsync(Ref<Transform> target, float near, bool attacks, double seconds = GoToSeconds);
  // Goes there and fights whom he meets. Throws when he dies, too.
  Task<std::string> TravelAsync(Ref<Transform> target, float near, double seconds);
  Task<std::string> DefeatAsync(float metres, double seconds);             // all who are so near
  Task<> FetchGoldAsync(double seconds);                                   // that he lost when he died
  Task<std::string> UseAsync(Ref<IInteractable> thing, std::string entry,  // the first that has this in its name
                             double seconds = GoToSeconds);
  void Stop();

  static bool IsDead();                                // and will wake at his fountain
  static Player& RequireHero();                        // throws unless he lives
  static std::string NameOf(const IInteraction& one);  // in the first language, whichever the player reads

 private:
  CancelToken Begin();
  void End(CancelToken run);
  Task<> Tap(Ref<OnScreenControl> button);
  Task<> Hold(Ref<OnScreenControl> button, double seconds);
  Task<> ActAsync(RemoteFighter::Decision decision);
  void Steer(Vec3 way);
  void SteerTowards(const Transform& target) { SteerTowards(target, target.Position()); }
  void SteerTowards(const Transform& target, Vec3 by);  // a place on the way to it

  Ref<SceneObject> _controls;  // the gamepad is there while this is active
  Ref<OnScreenControl> _stick, _lightAttack, _interact, _anyButton, _roll, _block, _drink;
  Ref<NavAgent> _guide;  // only plans
  KnownWays _knownWays;
  Ref<Entity> _leftGold;  // that he couldn't get at
  CancelSource _cancellation;
};
