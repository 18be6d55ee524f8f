/*
 * Extends the regenerating pool with what characters and props need: events shared by every
 * Health, settings from a spawner, a timed death and a short-lived health bar. OnCreated links the
 * object's own events to the shared ones. The timer and the bar are detached coroutines, so their
 * objects can change or vanish while they wait.
 */
#include "game/combat/health/health.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"
#include "game/player/input/target_health_bar.hpp"
#include "game/player/interaction/interactable_indicator.hpp"

REGISTER_TYPE(Health);
START_UP(ResetStatics, [] {
  Health::S_DamageTaken.Clear();
  Health::S_Death.Clear();
});

namespace {
constexpr double HpBarSeconds = 2;
}

void Health::Describe(Fields& f) {
  RegeneratingPool::Describe(f);
  f("showDamagePopups", _showDamagePopups);
  f("showHpBarOnDamage", _showHpBarOnDamage);
}

void Health::OnCreated() {
  RegeneratingPool::OnCreated();
  DamageTaken.Add(this, [this](const DamageTakenEventArgs& hit) {
    S_DamageTaken.RaiseLogged(hit);
    if (_showHpBarOnDamage && !_hpBar) ShowHpBar().Detach();
  });
  Death.Add([](const DamageTakenEventArgs& hit) { S_Death.RaiseLogged(hit); });
}

// The order matters: the scale multiplies a maximum just set, so 200 and 1.5 give 300. Restore
// comes last because raising the maximum doesn't raise the current value.
void Health::Initialize(const SpawnOverrides& overrides) {
  if (auto* health = overrides.Find("health")) SetMaxValue(health->Int);
  if (auto* scale = overrides.Find("health-scale")) SetMaxValue(RoundToInt(scale->Float * float(MaxValue())));
  if (auto* timer = overrides.Find("kill-timer")) AutoKill(timer->Float);
  if (overrides.Has("_showHpBarOnDamage")) _showHpBarOnDamage = true;
  if (overrides.Has("immortal")) SetImmortal(true);
  Restore();
}

static Task<> KillAfter(Health& doomed, double seconds) {
  // The wait is tied to the object, so Kill isn't called on a destroyed one.
  co_await Wait::Seconds(seconds, &doomed);
  doomed.Kill();
}

void Health::AutoKill(float killDelay) { KillAfter(*this, std::max(killDelay, 0.f)).Detach(); }

Task<> Health::ShowHpBar() {
  const Ref<SceneObject> bar = co_await Assets::Spawn("target-indicator-detected", Place::At(Tf().Position()));
  // The object may have gone while the bar was loading, and then there is nothing to follow.
  if (!Alive()) {
    bar->Destroy();
    co_return;
  }
  bar->Destroy(HpBarSeconds);
  bar->Find<InteractableIndicator>()->Initialize(Tf());
  _hpBar = bar->FindBelow<TargetHealthBar>();
  _hpBar->Follow(*this);
}
