// Holds the hero while he works at a thing. Its destructor gives back what it has taken from him, however the routine
// ends:
//
//   HeroAtWork work(*hero, "lever");
//   if (!co_await work.StepTo(*_stand)) co_return;
//   if (co_await work.PlayUntil("Labber_Push", "Hit")) Switch();
#pragma once
#include <optional>
#include <string>

#include "engine/scene/scene_object.hpp"
#include "engine/tween/tween.hpp"

class Player;

class HeroAtWork {
 public:
  static constexpr double StepSeconds = 0.45;

  HeroAtWork(Player& hero, Name key) : _hero(&hero), _key(key) {}
  HeroAtWork(const HeroAtWork&) = delete;
  ~HeroAtWork();

  void HoldLegs();         // no collisions; he can still walk unless a locked animation plays
  Task<bool> FreeHands();  // returns whether he has put his weapons away, and lives
  void KeepHandsFree();    // even after this is destroyed: the code that continues the work calls ReturnHands

  // Holds his legs, frees his hands and glides him to the place. Returns whether he lives and has his hands free.
  Task<bool> StepTo(Vec3 position, Quat rotation);
  Task<bool> StepTo(const Transform& stand) { return StepTo(stand.Position(), stand.Rotation()); }

  // Plays a locked animation (see CharacterAnimator), and turns him to `facing`. Returns whether it reached the event.
  Task<bool> PlayUntil(Name state, Name event, Ref<Transform> facing = nullptr) const;

  // Spawns a template, which then follows one of the hero's holders. Null if the holder is destroyed meanwhile.
  static Task<Ref<SceneObject>> PutInHand(Ref<Player> hero, std::string address, Ref<Transform> holder);

 private:
  Ref<Player> _hero;
  Name _key;
  Tween _glide;
  bool _holdsLegs = false, _returnsHands = false;
};
