/*
 * Gives a skeleton a limited life, shown by a ring that runs down and a chain to the hero.
 * OnFirstFrame fixes the end time and starts two independent coroutines, one for the chain and one
 * for the ring and the countdown. Death and destruction both lead to HideBonds, and whatever
 * finishes loading after death is destroyed at once.
 */
#include "game/masteries/skills/spirit/corpseless_skeleton.hpp"

#include "engine/render/line_renderer.hpp"
#include "game/combat/health/health.hpp"
#include "game/effects/ring_gauge.hpp"
#include "game/masteries/skills/spirit/soul_line.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr double RingUpdateInterval = 0.1;
}

void CorpselessSkeleton::OnFirstFrame() {
  _health = Find<Health>();
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { HideBonds(); });
  // Lifetime is read here, so changing it later doesn't move the end.
  _endTime = Time::Now() + Lifetime;
  ShowChain().Detach();
  LiveOut().Detach();
}

bool CorpselessSkeleton::Lives() const { return Alive() && _health && _health->IsAlive(); }

// Before the first frame _endTime is infinite, and the clamp then gives the full Lifetime.
float CorpselessSkeleton::TimeLeft() const { return float(std::clamp(_endTime - Time::Now(), 0., double(Lifetime))); }

void CorpselessSkeleton::Expire() {
  // Looks the health up itself, so it also works before OnFirstFrame has set _health.
  if (const auto health = Find<Health>(); health && health->IsAlive()) health->Kill();
}

Task<> CorpselessSkeleton::LiveOut() {
  // The end time is already fixed, so slow loading of the ring doesn't lengthen the life.
  co_await ShowRing();
  while (Lives() && Time::Now() < _endTime) {
    if (_ring) _ring->SetValue(TimeLeft() / Lifetime);
    co_await Wait::Seconds(RingUpdateInterval, this);
  }
  if (Lives()) Expire();
}

Task<> CorpselessSkeleton::ShowRing() {
  const Ref<SceneObject> ring = co_await Assets::Spawn("Skeleton-LifetimeRing", Place::Under(Tf()));
  if (!ring) co_return;
  // If the skeleton died during loading, HideBonds has already run and would miss this ring.
  if (!Lives()) {
    ring->Destroy();
    co_return;
  }
  _ring = ring->Find<RingGauge>();
  _ring->SetColor(RingColor);
}

Task<> CorpselessSkeleton::ShowChain() {
  const Ref<LineRenderer> chain = co_await SoulLine::SpawnUnder(&Tf());
  if (!chain) co_return;
  if (Lives())
    _chain = chain;
  else
    chain->Object().Destroy();
}

void CorpselessSkeleton::OnLateFrame() {
  if (!_chain) return;
  if (Facade::Player && Lives())
    SoulLine::Stretch(*_chain, *this, *Facade::Player);
  else
    _chain->SetEnabled(false);
}

void CorpselessSkeleton::HideBonds() {
  if (_ring) _ring->Object().Destroy();
  if (_chain) _chain->Object().Destroy();
  // Cleared so that the second call, from OnDestroyed after a death, finds nothing left to
  // destroy.
  _ring = nullptr;
  _chain = nullptr;
}
