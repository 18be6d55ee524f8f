// The hero while he works at a thing. What is taken from him is given back when this goes, however the routine ends:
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

  void HoldLegs();         // he neither walks nor collides
  Task<bool> FreeHands();  // whether he has put his weapons away, and lives
  void KeepHandsFree();    // beyond this work: whoever goes on with it returns them

  // Holds his legs, frees his hands and glides him to the place. Whether he lives and has his hands free.
  Task<bool> StepTo(Vec3 position, Quat rotation);
  Task<bool> StepTo(const Transform& stand) { return StepTo(stand.Position(), stand.Rotation()); }

  // Plays a state that nothing cuts short but blows, and turns him to the thing. Whether its event came.
  Task<bool> PlayUntil(Name state, Name event, Ref<Transform> facing = nullptr) const;

  // A copy of a template follows one of his holders, until it is destroyed. None if he has gone meanwhile.
  static Task<Ref<SceneObject>> PutInHand(Ref<Player> hero, std::string address, Ref<Transform> holder);

 private:
  Ref<Player> _hero;
  Name _key;
  Tween _glide;
  bool _holdsLegs = false, _returnsHands = false;
};
