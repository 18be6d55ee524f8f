/*
 * Connects a status to its target through the events of ADot. Validate drains the pool and refuses
 * the start while points remain, DamageTick turns into hits on Health, and Ends refills the pool.
 * Starts and Ends also control a looped sound and particles on the skin; both come from
 * coroutines, which check after waiting that the status is still active.
 */
#include "game/combat/over_time/elemental_dot.hpp"

#include "engine/core/strict.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/skinned_renderer.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/statuses/skin_effects.hpp"

static constexpr float CounteredShare = 0.1f;  // of the other pool, for each DamageTick
static constexpr double SkinFadeSeconds = 2;   // for the last particles to finish

ElementalDotBase::ElementalDotBase(SceneObject& target, DotMultipleActivationType activationType, Kind kind,
                                   Ref<ElementalHealthBase> pool, const Entity* whole)
    : ADot(activationType, whole), _kind(kind), _target(&target), _health(target.Find<Health>()) {
  Starts.Add(this, [this](StartArgs) { return PlaySound(); });
  Ends.Add(this, [this](const EndArgs&) { StopSound(); });
  Starts.Add(this, [this](StartArgs) { return ShowOnSkin(); });
  Ends.Add(this, [this](const EndArgs&) { FadeFromSkin(); });
  // Without Health, _pool stays null too: the status then starts without build-up and hurts
  // nothing, but its sound and particles still work.
  if (!_health) return;
  _pool = pool;
  DamageTick.Add(this, &ElementalDotBase::Hurt);
  Validate.Add(this, &ElementalDotBase::BuildUp);
  Ends.Add(this, [this](const EndArgs&) {
    if (_pool) _pool->Restore();
  });
}

float ElementalDotBase::ExtraDps() const {
  const bool isSpread = _pool && DotDamageType().IsDamageOverTime() && Duration() > 0;
  // A pool of 50 over 5 seconds gives 10. If a refresh lengthens the timer to 10 seconds, the same
  // pool gives only 5.
  return isSpread ? float(_pool->MaxValue()) / Duration() : 0;
}

void ElementalDotBase::Counter(Ref<ElementalHealthBase> pool) {
  // The impose tick counts as well: a start followed by three periodic ticks calls HealPercents
  // four times.
  if (pool) DamageTick.Add(pool.Get(), [pool](const TickArgs&) { pool->HealPercents(CounteredShare); });
}

// An empty pool refuses the hit. So until the pool regenerates, a running status can be refreshed without building it
// up again.
void ElementalDotBase::BuildUp(ValidationArgs& start) {
  if (!_pool) return;
  // An application of 10 with 4 per second hits the pool for 15. The added 1 lets even an
  // application without damage build the status up.
  _pool->TakeDamage(RoundToInt(start.OriginImposeDamage + start.OriginDps + 1), Damager(), {ImposeDamageType()});
  // An emptied pool doesn't set CanStart to true, so a running effect with the Ignore rule still
  // refuses the start.
  if (_pool->IsAlive()) start.CanStart = false;
}

void ElementalDotBase::Hurt(const TickArgs& tick) {
  const bool isPeriodic = tick.TickDamageType == TickDamageType::Dot;
  // Only periodic ticks are filtered by type, so a status whose ticks are harmless still hurts
  // once per successful application.
  if (!_health || (isPeriodic && !DotDamageType().IsDamageOverTime())) return;
  // Rounding up comes after adding the share: a tick of 2.5 with a share of 10 costs 13 points.
  _health->TakeDamage(CeilToInt(tick.Damage + (isPeriodic ? ExtraDps() : 0)), Damager(),
                      {isPeriodic ? DotDamageType() : ImposeDamageType(), tick.TickDamageType, Cause()});
}

Task<> ElementalDotBase::PlaySound() {
  if (_kind.SfxName.empty()) co_return;
  if (!_sfx) _sfx = co_await Assets::Load<AudioEffect>(_kind.SfxName).Wait();
  if (!Alive() || !IsActive() || !_target) co_return;
  // Two starts may have waited for the same load. The later one to get here replaces the other's
  // sound, so that two loops don't overlap.
  StopSound();
  const Ref<CustomAudioSource3D> sound = _sfxInstance = SoundManager::PlaySfx(_target->Tf().Position(), _sfx, true);
  const Finally silence{[&] {  // the source is only lent, and would outlive the target
    // The comparison spares a newer sound that has taken the place of this one.
    if (_sfxInstance == sound) StopSound();
  }};
  // StopSound also ends this loop, because it empties _sfxInstance.
  while (_target && sound && _sfxInstance == sound) {
    sound->Tf().SetPosition(_target->Tf().Position());
    co_await Wait::NextFrame(this);
  }
}

void ElementalDotBase::StopSound() {
  if (const auto sound = std::exchange(_sfxInstance, nullptr)) sound->Dispose();
}

Task<> ElementalDotBase::ShowOnSkin() {
  if (_kind.VfxName.empty()) co_return;
  const Ref<Renderer> skin = SkinEffects::TryGetSkin(*_target);
  if (!skin) {
    if (_target->Find<CharacterBase>() && _target->FindBelow<SkinnedRenderer>())
      Strict::ReportMissing(_target.Get(), "has no skin on which {} could show", _kind.VfxName);
    co_return;
  }
  const Ref<SceneObject> shown = co_await SkinEffects::Spawn(std::string(_kind.VfxName), _target, skin);
  // The status may have ended during the spawn, or another start may have filled _vfx first; the
  // surplus particles are then destroyed.
  if (Alive() && IsActive() && !_vfx)
    _vfx = shown;
  else if (shown)
    shown->Destroy();
}

void ElementalDotBase::FadeFromSkin() {
  // With _vfx empty, a restart can show new particles while the old ones are still fading.
  const Ref<SceneObject> shown = std::exchange(_vfx, nullptr);
  if (!shown) return;
  if (const auto particles = shown->FindBelow<ParticleSystem>()) particles->Stop();
  shown->Destroy(SkinFadeSeconds);
}
