/*
 * Measures the strongest impulse displacement among the active cameras each frame and gives one
 * light impact when it reaches MinShake. The shake is over only after QuietTime below that limit,
 * because a swinging camera passes through zero and would otherwise vibrate again and again.
 */
#include "game/combat/feedback/camera_shake_haptics.hpp"

#include "engine/camera/camera_brain.hpp"
#include "engine/camera/impulse.hpp"
#include "game/platform/device/vibration_provider.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr float MinShake = 0.05f;
constexpr double QuietTime = 0.1;  // seconds below MinShake after which the shake is over
}  // namespace

float CameraShakeHaptics::Shake() const {
  float strongest = 0;
  for (const CameraBrain* brain : CameraBrain::All()) {
    auto listener = brain->Active() ? brain->Active()->Find<ImpulseListener>() : nullptr;
    if (!listener || !listener->Running()) continue;
    strongest = std::max(strongest, Length(Impulses::At(brain->Tf().Position(), *listener).Position) * listener->Gain);
  }
  return strongest;
}

void CameraShakeHaptics::OnLateFrame() {
  if (Shake() < MinShake) {
    _quietFor += Time::Delta();
    if (_quietFor >= QuietTime) _shaking = false;
    return;
  }
  _quietFor = 0;
  // The shake is marked as begun even if the setting forbids vibration, so switching it on midway
  // has no effect until the next shake.
  if (std::exchange(_shaking, true)) return;
  if (Facade::Storage->SharedStorage->Settings.ShakeVibration && Facade::VibrationProvider)
    Facade::VibrationProvider->Impact(HapticStrength::Light);
}
