/*
 * Covers her in stone for 10 s when her health passes a threshold, and scales incoming damage down
 * while it lasts. GrowIfDue watches the thresholds and starts ActivateStoneSkin, which swaps the
 * body, shows the renderer, waits and undoes both. SetUp must run before the rest, as it supplies
 * the AI and registers the damage hook.
 */
#include "game/enemies/bosses/medusa/medusa_stone_skin.hpp"

#include <cmath>

#include "engine/particles/particle_system.hpp"
#include "engine/render/renderer.hpp"
#include "engine/tween/tweens.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/combat/character/character_body.hpp"
#include "game/enemies/framework/ai.hpp"

namespace {
constexpr float StoneThresholdStep = 0.25f;
constexpr float ShareThroughStone = 0.3f;
constexpr float StoneSeconds = 10, StoneFadeSeconds = 0.5f;
}  // namespace

void MedusaStoneSkin::Describe(Fields& f) {
  f("medusaStoneSkin", _medusaStoneSkin, Fill::Required);
  f("stoneSkinName", _stoneSkinName);
  f("stoneAppearValue", _stoneAppearValue);
  f("stoneDisappearValue", _stoneDisappearValue);
  f("stoneSfx", _stoneSfx);
  f("stoneSkinVfx", _stoneSkinVfx, Fill::Required);
  f("stoneSkinBody", _stoneSkinBody, Fill::Required);
}

void MedusaStoneSkin::SetUp(AI& body) {
  _ai = &body;
  _medusaStoneSkin->SetEnabled(false);
  Show(_stoneDisappearValue);
  _stoneSkinVfx->Stop();
  body.Health()->DamageValidation.Add(DamageValidationId::FirstSelf, this, &MedusaStoneSkin::ReduceDamageByStoneSkin);
}

void MedusaStoneSkin::GrowIfDue() {
  const float health = _ai->Health()->NormalizedValue();
  if (health <= 0 || _nextStoneSkinThreshold <= 0 || health > _nextStoneSkinThreshold) return;
  // One heavy hit can pass several thresholds but grows one skin. From 0.75, a drop to 0.45 health
  // moves the threshold to 0.5 and then 0.25, where the loop stops. At 0 no more stone grows.
  while (_nextStoneSkinThreshold > 0 && health <= _nextStoneSkinThreshold)
    _nextStoneSkinThreshold -= StoneThresholdStep;
  ActivateStoneSkin().Detach();
}

Task<> MedusaStoneSkin::ActivateStoneSkin() {
  // The wait of an earlier call would otherwise take off the renewed skin when its own 10 s were
  // over.
  _end.Cancel();
  _end = CancelSource::Linked(this);
  _isStoneSkinActive = true;
  WearStoneSkinBody();
  _medusaStoneSkin->SetEnabled(true);
  _stoneSkinVfx->Play();
  FadeTo(_stoneAppearValue);
  SoundManager::PlaySfx(_ai->Tf().Position(), _stoneSfx);

  co_await Wait::Seconds(StoneSeconds, _end);
  if (!_ai->Running() || !_ai->Health()->IsAlive()) co_return;  // if she dies as stone she stays stone

  _isStoneSkinActive = false;
  TakeOffStoneSkinBody();
  _stoneSkinVfx->Stop();
  FadeTo(_stoneDisappearValue);
  // The renderer stays on until the fade is done, or the stone would vanish at once.
  _skinFader.OnDone(this, [this] { _medusaStoneSkin->SetEnabled(false); });
}

void MedusaStoneSkin::WearStoneSkinBody() {
  // When the skin is renewed she already wears the stone body. Storing that as her own would leave
  // nothing to change back to.
  if (&_ai->Body() != _stoneSkinBody.Get()) _ownBody = &_ai->Body();
  _ai->SetBody(_stoneSkinBody);
}

void MedusaStoneSkin::TakeOffStoneSkinBody() {
  if (_ownBody) _ai->SetBody(_ownBody);
}

void MedusaStoneSkin::ReduceDamageByStoneSkin(DamageValidationEventArgs& args) {
  // Rounded to the nearest whole number: 12 becomes 3.6 and then 4, while 1 becomes 0.3 and then
  // 0.
  if (_isStoneSkinActive) args.ModifiedDamage = int(std::nearbyint(float(args.ModifiedDamage) * ShareThroughStone));
}

// On her renderer alone: all copies of her share the material.
void MedusaStoneSkin::Show(float noise) {
  // Remembered so that FadeTo can start from what is visible now, even in the middle of another
  // fade.
  _shown = noise;
  PropertySet values;
  values.Set(Name(_stoneSkinName), noise);
  _medusaStoneSkin->Override(values);
}

void MedusaStoneSkin::FadeTo(float noise) {
  _skinFader.Kill();
  _skinFader = Tweens::Value(this, _shown, noise, StoneFadeSeconds, [this](float shown) { Show(shown); });
}
