/*
 * Paints the edge from three sources: a fading flash, a beat that swings back and forth, and a
 * floor that rises as health falls. OnFrame looks for a hero's health while it has none, and the
 * events of that health drive the rest. Damage feeds a running sum that sets off the flash, and
 * starts the beat with its two looping sounds when health is low. SetBloodAlpha merges the three
 * sources, while StopPulsation fades the edge out and silences the loops.
 */
#include "game/ui/windows/hud/overlays/screen_space_blood.hpp"

#include "engine/sound/sound_source.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_group.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(ScreenSpaceBlood);

namespace {
constexpr double FlashSeconds = 2, BeatSeconds = 1, FadeSeconds = 1, LoopsSeconds = 3;
constexpr float NoBeatFrom = 0.6f, FullBeatAt = 0.1f;  // shares of the hero's full health
constexpr float FullFloorAt = 0.2f, FloorAlpha = 0.5f;
}  // namespace

void ScreenSpaceBlood::Describe(Fields& f) {
  f("cg", _cg, Fill::Self);
  f("painSfx", _painSfxRef);
  f("breathSfx", _breathSfxRef);
  f("heartSfx", _heartSfxRef);
}

void ScreenSpaceBlood::OnFrame() {
  if (!_health && Facade::Player) Follow(*Facade::Player->Health());
}

void ScreenSpaceBlood::Follow(HealthBase& health) {
  _health = &health;
  _cg->SetAlpha(0);
  OnRestored();  // clears the state of the last hero
  _health->DamageTaken.Add(this, &ScreenSpaceBlood::OnDamageTaken);
  _health->ValueChanged.Add(this, [this](const HpChangedEventArgs&) {
    if (_health->NormalizedValue() > MinHp) StopPulsation();
  });
  _health->Death.Add(this, [this](const DamageTakenEventArgs&) { StopPulsation(); });
  _health->Restored.Add(this, [this](HealthBase&) { OnRestored(); });
}

void ScreenSpaceBlood::OnDamageTaken(const DamageTakenEventArgs& hit) {
  // The exchange yields the time of the previous hit and stores this one, so the window runs from
  // hit to hit and not from the first.
  if (Time::Now() - std::exchange(_lastDamageAt, Time::Now()) > AccumulateDamageDuring) _accumulatedDamage = 0;
  _accumulatedDamage += hit.Damage;
  if (_health->NormalizedValue() < MinHp) StartPulsation();

  const float heavy = float(_health->MaxValue()) * AccumulatedHpPunch;
  if (_accumulatedDamage <= heavy && !hit.CustomData().Has<FatalAttackTag>()) return;
  SoundManager::PlaySfx2D(_painSfxRef).Detach();
  Flash();
  // With a full health of 1000, heavy is 250. A sum of 300 flashes and leaves 175, so more than 75
  // further damage flashes again.
  _accumulatedDamage = std::max(0.f, _accumulatedDamage - heavy / 2);
}

void ScreenSpaceBlood::OnRestored() {
  _punch.Kill();
  _minAlpha = 0;  // otherwise the rest of the flash would come back with the next beat
  _accumulatedDamage = 0;
  _isPulsating = true;  // otherwise StopPulsation would do nothing
  StopPulsation();
}

void ScreenSpaceBlood::Flash() {
  _minAlpha = 1;
  _punch.Kill();
  _punch = Tweens::Value(this, 1.f, 0.f, FlashSeconds, [this](float left) {
    // Kept in the field as well, so that a beat painting in the same frame can't go below the
    // flash.
    _minAlpha = left;
    SetBloodAlpha(left);
  });
}

void ScreenSpaceBlood::SetBloodAlpha(float beat) {
  const float life = _health ? _health->NormalizedValue() : 1;
  const float strength = InverseLerp(NoBeatFrom, FullBeatAt, life);
  const float floor = FloorAlpha * InverseLerp(MinHp, FullFloorAt, life);
  // At 0.35 of full health the strength is 0.5 and the floor 0.125, so the edge stays faintly
  // visible between beats.
  _cg->SetAlpha(std::max({_minAlpha, strength * beat, floor}));
}

void ScreenSpaceBlood::StartPulsation() {
  if (std::exchange(_isPulsating, true)) return;
  _pulsation = Tweens::Value(this, 0.f, 1.f, BeatSeconds, [this](float beat) { SetBloodAlpha(beat); });
  _pulsation.Ease(Ease::InSine).Yoyo();
  _sounding = CancelSource::Linked(this);
  SoundForAWhile(_breathSfxRef).Detach();
  SoundForAWhile(_heartSfxRef).Detach();
}

void ScreenSpaceBlood::StopPulsation() {
  if (!std::exchange(_isPulsating, false)) return;
  _pulsation.Kill();
  _pulsation = Tweens::Value(this, _cg->Alpha(), 0.f, FadeSeconds, [this](float alpha) { _cg->SetAlpha(alpha); });
  Silence();
}

// The sounds fade out after a while, since they would annoy the player. The picture goes on beating.
Task<> ScreenSpaceBlood::SoundForAWhile(AssetRef<AudioEffect> sound) {
  // Copied before the load, because a later pulsation puts a new source into _sounding.
  const CancelToken sounding = _sounding;
  const Ref<CustomAudioSource3D> loop = co_await SoundManager::PlaySfx2D(sound, true);
  if (!loop) co_return;
  _loops.push_back(loop);
  const Finally handBack{[&] {
    // Silence empties the list before it disposes the loops, so a loop no longer listed must not
    // be disposed again.
    if (std::erase(_loops, loop) > 0) loop->Dispose();
  }};
  co_await Wait::Seconds(LoopsSeconds, sounding);
  for (const float volume = loop->Source().Volume; loop->Source().Volume > 0;) {
    // The step is a share of the starting volume, so the fade lasts FadeSeconds however loud the
    // sound was.
    loop->Source().Volume = MoveTowards(loop->Source().Volume, 0, volume * float(Time::Delta() / FadeSeconds));
    co_await Wait::NextFrame(sounding);
  }
}

void ScreenSpaceBlood::Silence() {
  _sounding.Cancel();
  for (const auto loop : std::exchange(_loops, {}))
    if (loop) loop->Dispose();
}
