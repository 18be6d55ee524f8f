// Plays the hero through a virtual gamepad, so he can do nothing here that a player can't.
#pragma once
#include <string>

#include "engine/scene/scene_object.hpp"
#include "game/devtools/remote/known_ways.hpp"
#include "game/devtools/remote/remote_fighter.hpp"

class IInteractable;
class NavAgent;
class OnScreenControl;
class Player;

// Only one routine controls the hero at a time: starting another one, or Stop, ends it. All but FetchGoldAsync return a
// line about their result.
class RemoteHero : public Entity {
 public:
  static constexpr double GoToSeconds = 90;
  static constexpr float WithinSwordsReach = 1.9f;

  explicit RemoteHero(Component& bridge);

  Task<std::string> WalkAsync(Vec3 direction, float metres);
  Task<std::string> WanderAsync(float seconds);
  Task<std::string> AttackAsync(int count);
  Task<std::string> PressAsync(std::string control);  // "buttonWest", "dpad/up"
  // Goes around obstacles. GoToAsync, TravelAsync and DefeatAsync throw when the time is up, UseAsync if the thing is
  // still out of reach then.
  Task<std::string> GoToAsync(Ref<Transform> target, float near, bool attacks, double seconds = GoToSeconds);
  // Goes to the target and fights the enemies that he meets. TravelAsync, DefeatAsync, FetchGoldAsync and UseAsync also
  // throw if he dies.
  Task<std::string> TravelAsync(Ref<Transform> target, float near, double seconds);
  Task<std::string> DefeatAsync(float metres, double seconds);             // all enemies within this distance
  Task<> FetchGoldAsync(double seconds);                                   // fetches the gold that he lost when he died
  Task<std::string> UseAsync(Ref<IInteractable> thing, std::string entry,  // `entry`: a part of the interaction's name
                             double seconds = GoToSeconds);
  void Stop();

  static bool IsDead();                                // whether there is a hero, and he is dead
  static Player& RequireHero();                        // throws if there is no living hero
  static std::string NameOf(const IInteraction& one);  // in the game's first language, not in the player's

 private:
  CancelToken Begin();
  void End(CancelToken run);
  Task<> Tap(Ref<OnScreenControl> button);
  Task<> Hold(Ref<OnScreenControl> button, double seconds);
  Task<> ActAsync(RemoteFighter::Decision decision);
  void Steer(Vec3 way);
  void SteerTowards(const Transform& target) { SteerTowards(target, target.Position()); }
  void SteerTowards(const Transform& target, Vec3 by);  // `by`: a place on the way there

  Ref<SceneObject> _controls;  // the virtual gamepad exists while this is active
  Ref<OnScreenControl> _stick, _lightAttack, _interact, _anyButton, _roll, _block, _drink;
  Ref<NavAgent> _guide;  // only plans paths
  KnownWays _knownWays;
  Ref<Entity> _leftGold;  // lost gold that he couldn't reach
  CancelSource _cancellation;
};
