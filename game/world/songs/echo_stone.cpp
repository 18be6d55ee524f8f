#include "game/world/songs/echo_stone.hpp"

#include "engine/data/types.hpp"
#include "engine/render/light.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/health/health.hpp"
#include "game/world/songs/echo_rings.hpp"

REGISTER_TYPE(EchoStone);

static constexpr Name EmissionColorId = "_EmissionColor";

void EchoStone::Initialize(Ptr<AudioEffect> audioEffect, Ref<EchoRings> rings, int ringPattern) {
  _audioEffect = std::move(audioEffect);
  _rings = rings;
  _ringPattern = ringPattern;
}

void EchoStone::OnFirstFrame() {
  _hp->DamageTaken.Add(this, [this](const DamageTakenEventArgs&) { Activate(); });
  Deactivate();
  if (!_soundGlow.empty() && _soundGlow.front())
    _glowEmission = _soundGlow.front()->Materials().at(0)->Get<Color>(EmissionColorId);
  SetSoundGlow(0);
}

void EchoStone::Activate() {
  SoundManager::PlaySfx(Tf().Position(), _audioEffect);
  if (_rings) {
    _rings->Play(Tf().Position(), _ringPattern);
    PlaySoundGlow(_rings->VisibleTime(_ringPattern)).Detach();
  }
  if (std::exchange(_activated, true)) return;
  if (_glowLight) _glowLight->SetEnabled(true);
  if (_vfx) _vfx->Play();
  Activated.Raise(*this);
}

void EchoStone::Deactivate() {
  _activated = false;
  if (_glowLight) _glowLight->SetEnabled(false);
  if (_vfx) _vfx->Stop();
}

void EchoStone::SetSoundGlow(float level) {
  constexpr float Faintest = 0.001f;
  _glowLevel = level;
  _glowBlock.Set(EmissionColorId, _glowEmission * level);
  for (const auto renderer : _soundGlow) {
    if (!renderer) continue;
    renderer->SetEnabled(level > Faintest);
    renderer->Override(_glowBlock);
  }
}

// If the stone is struck again, it brightens from its present glow.
Task<> EchoStone::PlaySoundGlow(float soundTime) {
  if (_soundGlow.empty()) co_return;
  _glowing.Cancel();
  _glowing = CancelSource::Linked(this);
  const CancelToken until = _glowing.Token();

  const float fadeIn = (1 - _glowLevel) * _soundGlowFadeIn, hold = soundTime - fadeIn - _soundGlowFadeOut;
  co_await FadeGlow(1, fadeIn, until);
  if (hold > 0) co_await Wait::Seconds(hold, until);
  co_await FadeGlow(0, _soundGlowFadeOut, until);
}

Task<> EchoStone::FadeGlow(float to, float seconds, CancelToken until) {
  const float from = _glowLevel;
  for (float passed = 0; passed < seconds; passed += float(Time::Delta())) {
    SetSoundGlow(Lerp(from, to, passed / seconds));
    co_await Wait::NextFrame(until);
  }
  SetSoundGlow(to);
}

void EchoStone::Describe(Fields& f) {
  f("hp", _hp, Fill::Self);
  f("glowLight", _glowLight);
  f("vfx", _vfx);
  f("soundGlow", _soundGlow);
  f("soundGlowFadeIn", _soundGlowFadeIn);
  f("soundGlowFadeOut", _soundGlowFadeOut);
}
