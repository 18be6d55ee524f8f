/*
 * Plays a sound at the worker's position when an animation event names the matching function. Both
 * components work alike: the handler compares the name, calls the public method, and returns true
 * only for its own function.
 */
#include "game/world/dressing/light_house_workers.hpp"

#include "game/audio/sound_manager.hpp"

REGISTER_TYPE(LightHouseWorker);
REGISTER_TYPE(LightHouseWorkerHummer);

void LightHouseWorker::Paint() { SoundManager::PlaySfx(Tf().Position(), _sfx); }

bool LightHouseWorker::OnAnimationEvent(Name function, const AnimationEvent&) {
  if (function != "Paint") return false;
  Paint();
  return true;
}

void LightHouseWorker::Describe(Fields& f) { f("sfx", _sfx); }

void LightHouseWorkerHummer::Strike() { SoundManager::PlaySfx(Tf().Position(), _strikeSfx); }

bool LightHouseWorkerHummer::OnAnimationEvent(Name function, const AnimationEvent&) {
  if (function != "Strike") return false;
  Strike();
  return true;
}

void LightHouseWorkerHummer::Describe(Fields& f) { f("strikeSfx", _strikeSfx); }
