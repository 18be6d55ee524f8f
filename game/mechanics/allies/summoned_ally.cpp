/*
 * Creates an object that spawns an ally, limits how long he serves and clears up after his death.
 * Serves() has to run after Arrives(): without the health stored there it skips the countdown and
 * destroys the object. A death in battle and the end of his time both lead to OnDeath(), which
 * leaves the body lying for a while.
 */
#include "game/mechanics/allies/summoned_ally.hpp"

#include "game/enemies/framework/ai.hpp"
#include "game/enemies/framework/spawning/async_object_spawner.hpp"
#include "game/enemies/framework/targeting/target_finder.hpp"

SummonedAlly& SummonedAlly::Call(std::string name, const Pose& at, const Service& service) {
  SceneObject& point = Scenes::Active().Create(std::move(name));
  point.Tf().SetPose(at.Position, at.Rotation);
  auto& spawner = point.Add<AsyncObjectSpawner>();
  spawner.UseCache = false;
  spawner.InstantiateInAwake = true;
  spawner.Overrides.Set({.Name = "no-drop"});

  auto& ally = point.Add<SummonedAlly>();
  ally._service = service;
  return ally;
}

AsyncObjectSpawner& SummonedAlly::Spawner() const { return *Find<AsyncObjectSpawner>(); }

Task<Ref<AI>> SummonedAlly::Arrives() {
  const Ref<SceneObject> arrived = co_await Spawner().WhenCompleted();
  const Ref<AI> ally = arrived ? arrived->Find<AI>() : nullptr;
  if (!ally) {
    Object().Destroy();
    co_return nullptr;
  }
  ally->TargetFinder()->SetTarget(nullptr);
  _health = ally->Health();
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { OnDeath(); });
  _ring = std::make_unique<TimerRing>(&ally->Tf(), _service.Ring);
  co_return ally;
}

Task<> SummonedAlly::Serves() {
  const double end = Time::Now() + _service.Seconds;
  // Life is checked before the ring is used, since OnDeath() frees the ring. With 15 of 60 seconds
  // left the ring shows 0.25.
  while (_health && _health->IsAlive() && Time::Now() < end) {
    _ring->Set(float(end - Time::Now()) / _service.Seconds);
    co_await Wait::Seconds(_service.Ring.ShrinkTime, this);
  }
  Dismiss();
}

// Without a stored health there is no body to leave behind, so the object goes at once.
void SummonedAlly::Dismiss() {
  if (!_health)
    Object().Destroy();
  else
    _health->Kill();
}

void SummonedAlly::OnDeath() {
  _ring.reset();
  Object().Destroy(_service.CorpseSeconds);
}
