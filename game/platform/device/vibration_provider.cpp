/*
 * Calls pass through two layers: the settings provider drops them while vibration is off, and the
 * Android one picks the vibrator call by SDK version. There, each call goes through Use, which
 * remembers in _works whether the motor is there.
 */
#include "game/platform/device/vibration_provider.hpp"

#include "engine/platform/services/system.hpp"
#include "game/save/schema/settings/settings.hpp"

namespace {
constexpr int DefaultAmplitude = -1, VibrationEffectMinSdk = 26, PredefinedEffectMinSdk = 29;
constexpr int EffectClick = 0, EffectTick = 2, EffectHeavyClick = 5;

struct ImpactEffect {
  int Milliseconds, Amplitude, Predefined;
};
// Indexed by HapticStrength, so the order must stay Light, Medium, Heavy.
constexpr ImpactEffect Impacts[] = {{15, 80, EffectTick}, {25, 160, EffectClick}, {40, 255, EffectHeavyClick}};
}  // namespace

template <class F> void AndroidVibrationProvider::Use(F vibrate) {
  // An empty _works doesn't equal false, so the first use gets past this line.
  if (_works == false) return;
  const bool succeeded = Guarded([&] {
    if (!_works) _works = _vibrator->IsThere();
    if (*_works) vibrate();
  });
  if (!succeeded) _works = false;
}

void AndroidVibrationProvider::OneShot(int milliseconds, int amplitude) {
  if (_sdkVersion < VibrationEffectMinSdk)
    _vibrator->Vibrate(milliseconds);
  else
    _vibrator->OneShot(milliseconds, amplitude);
}

void AndroidVibrationProvider::Vibrate(int milliseconds) {
  Use([&] { OneShot(milliseconds, DefaultAmplitude); });
}

void AndroidVibrationProvider::Impact(HapticStrength strength) {
  // Values above Heavy count as Heavy, which keeps the index below 3.
  const ImpactEffect& effect = Impacts[int(std::min(strength, HapticStrength::Heavy))];
  Use([&] {
    // For Light, SDK 28 gets 15 ms at amplitude 80 and SDK 29 the predefined effect; below 26,
    // OneShot drops the amplitude.
    if (_sdkVersion < PredefinedEffectMinSdk)
      OneShot(effect.Milliseconds, effect.Amplitude);
    else
      _vibrator->Predefined(effect.Predefined);
  });
}

void SettingsVibrationProvider::Vibrate(int milliseconds) {
  if (_settings->Vibration) _provider->Vibrate(milliseconds);
}

void SettingsVibrationProvider::Impact(HapticStrength strength) {
  if (_settings->Vibration) _provider->Impact(strength);
}
