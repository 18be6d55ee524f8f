/*
 * Carries stored settings into the engine: handlers read the present value and pass it on, first
 * at the start and again at each change. Frame rate, mip limit and language are applied inside the
 * constructor, volume as soon as the sound manager exists, shadows and render scale a second or
 * two later. The render handlers share the engine's one RenderQuality value. A shadow change also
 * applies the render scale and the resolution again. The automatic preset waits until the local
 * saves are loaded.
 */
#include "game/app/settings/settings_observer.hpp"

#include "engine/assets/assets.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/render/render_port.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/app/settings/graphics_auto_preset.hpp"
#include "game/app/settings/graphics_choice.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/props/footprints/footprints_setting.hpp"
#include "game/save/schema/settings/settings.hpp"
#include "game/services/facade.hpp"
#include "game/services/services_initializer_interface.hpp"
#include "game/ui/kit/devices/gamepad_icon.hpp"

namespace {
// Reads the whole quality, changes one field and writes it back, so the other handlers' fields
// survive. T is deduced from both arguments and must match, hence the int conversions in the
// callers.
template <class T> void SetQuality(T RenderQuality::*field, T value) {
  RenderQuality quality = Render::Quality();
  quality.*field = value;
  Render::SetQuality(quality);
}

void OnChange(IObservableProperty<>& setting, SettingsObserver* observer, void (SettingsObserver::*apply)()) {
  setting.ValueChanged.Add(observer, [apply](SettingsObserver& self, auto&) { (self.*apply)(); });
}

struct VolumeSetting {
  ObservableProperty<float> Settings::*Volume;
  SoundManager::SoundChannel SoundManager::*Channel;
};
constexpr VolumeSetting Volumes[] = {
    {&Settings::Volume, &SoundManager::ChannelMaster},         {&Settings::VolumeMusic, &SoundManager::ChannelMusic},
    {&Settings::VolumeAmbient, &SoundManager::ChannelAmbient}, {&Settings::VolumeFx, &SoundManager::ChannelFX},
    {&Settings::VolumeUi, &SoundManager::ChannelUI},           {&Settings::VolumeNpc, &SoundManager::ChannelNPC},
};

struct ShadowMaps {
  ShadowsQuality Quality;
  int Sun, Others;
};
// A quality without a row here leaves both sizes as they are. Ultra doubles only the sun's map,
// from 512 to 1024.
constexpr ShadowMaps ShadowSizes[] = {{ShadowsQuality::ShadowsLow, 256, 256},
                                      {ShadowsQuality::ShadowsHigh, 512, 512},
                                      {ShadowsQuality::ShadowsUltra, 1024, 512}};

bool FallsBackToUkrainian(std::string_view language) { return language == "ru" || language == "be"; }
}  // namespace

SettingsObserver::SettingsObserver(Settings& settings, PlatformHost& host)
    : _settings(&settings), _host(host), _resolution(this, settings, host) {
  Assets::SetPriority(LoadingPriority::Low);

  auto follow = [this](IObservableProperty<>& setting, void (SettingsObserver::*apply)()) {
    OnChange(setting, this, apply);
    (this->*apply)();
  };
  GamepadIcon::Observe(settings.GamepadIcons);
  follow(settings.TargetFpsV2, &SettingsObserver::UpdateFps);
  follow(settings.MipmapLimitV4, &SettingsObserver::UpdateMipmapLimit);
  follow(settings.SelectedLanguageV4, &SettingsObserver::UpdateLocale);
  // Comes after the line above because it reports the selected locale, which UpdateLocale has just
  // set.
  follow(settings.SelectedLanguageV4, &SettingsObserver::ReportLanguage);

  FootprintsSetting::Observe(settings.Footprints);
  SetVolume().Detach();
  SetUpRenderScale().Detach();
  SetUpShadows().Detach();
  ApplyAutoPreset().Detach();
}

void SettingsObserver::UpdateFps() { SetQuality(&RenderQuality::FramesPerSecond, int(_settings->TargetFpsV2.Value())); }

void SettingsObserver::UpdateMipmapLimit() {
  SetQuality(&RenderQuality::SkippedMips, int(_settings->MipmapLimitV4.Value()));
}

void SettingsObserver::UpdateRenderScale() {
  SetQuality(&RenderQuality::RenderScale, std::clamp(_settings->RenderScaleV2.Value(), 0.2f, 1.f));
}

void SettingsObserver::UpdateLocale() {
  const bool isFirstStart = _settings->SelectedLanguageV4->empty();
  const Locale* locale =
      Localisation::Find(isFirstStart ? _host.Device.Language : _settings->SelectedLanguageV4.Value());
  // Also reached when a stored code is unknown, yet it looks at the device and the culture, not at
  // that code. A device set to "be" gets "uk" if the game has no "be" locale.
  if (!locale && (FallsBackToUkrainian(_host.Device.Language) || FallsBackToUkrainian(Culture::Current().Code)))
    locale = Localisation::Find("uk");
  if (locale) Localisation::Select(*locale);
  // Without a match the locale selected before stays, and its code replaces the empty or unknown
  // one, so the next start finds a stored language.
  _settings->SelectedLanguageV4 = Localisation::Selected().Code;
}

void SettingsObserver::ReportLanguage() { FirebaseAnalyticsProvider::AppLanguage(Localisation::Selected().Code); }

Task<> SettingsObserver::SetVolume() {
  while (!SoundManager::Instance) co_await Wait::NextFrame(this);
  for (const VolumeSetting& row : Volumes) {
    auto apply = [this, row](const ObservablePropertyChangedEventArgs<float>& change) {
      (*SoundManager::Instance.*row.Channel).VolumeScalers.Set(this, change.NewValue);
    };
    auto& volume = *_settings.*row.Volume;
    volume.ValueChanged.Add(this, apply);
    // Subscribing doesn't deliver the present value, so it is applied here; this also catches
    // changes made while the sound manager was missing.
    apply(volume.ToArgs());
  }
}

Task<> SettingsObserver::SetUpRenderScale() {
  OnChange(_settings->RenderScaleV2, this, &SettingsObserver::UpdateRenderScale);
  // The handler is already subscribed, so a change during these two seconds takes effect at once
  // and is merely applied again afterwards.
  co_await Wait::Seconds(2, this, Clock::Real);
  UpdateRenderScale();
}

Task<> SettingsObserver::SetUpShadows() {
  _settings->ShadowsQualityV3.ValueChanged.Add(
      this, [this](const auto& change) { UpdateShadowsQuality(change.NewValue).Detach(); });
  co_await Wait::Seconds(1, this, Clock::Real);
  co_await UpdateShadowsQuality(_settings->ShadowsQualityV3);
}

// Each step may allocate new render targets on the graphics card, so there is a pause between them.
Task<> SettingsObserver::UpdateShadowsQuality(ShadowsQuality shadows) {
  constexpr double Between = 0.5;
  // At the start, with the game clock at normal speed, the sizes change after about 1.5 s, the
  // render scale after 2 s, and the resolution is asked for after 2.5 s.
  co_await Wait::Seconds(Between, this);
  if (auto* sizes = std::ranges::find(ShadowSizes, shadows, &ShadowMaps::Quality); sizes != std::end(ShadowSizes)) {
    SetQuality(&RenderQuality::SunShadowSize, sizes->Sun);
    SetQuality(&RenderQuality::OtherShadowSize, sizes->Others);
  }
  co_await Wait::Seconds(Between, this);
  UpdateRenderScale();
  co_await Wait::Seconds(Between, this);
  co_await _resolution.UpdateResolution();
}

Task<> SettingsObserver::ApplyAutoPreset() {
  while (!Facade::ServicesInitializer) co_await Wait::NextFrame(this);
  // Loading the saves changes the settings, so a preset written before that could be overwritten.
  co_await Facade::ServicesInitializer->WhenLocalSavesLoaded();
  FootprintsSetting::TakeFromModeOnce(*_settings, GraphicsChoice::FootprintsOfMode(*_settings));
  if (auto preset = GraphicsAutoPreset::Apply(*_settings, _host.Device))
    GraphicsAutoPreset::Report(*preset, _host.Device);
}
