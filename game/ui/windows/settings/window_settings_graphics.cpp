/*
 * Binds five sliders to the graphics options in the shared storage, anew at each opening of the
 * window.
 */
#include "game/ui/windows/settings/window_settings_graphics.hpp"

#include "engine/data/types.hpp"
#include "game/app/settings/graphics_choice.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/settings/widgets/window_settings_slider.hpp"

REGISTER_TYPE(Window_SettingsGraphics);

void Window_SettingsGraphics::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("targetFpsSlider", _targetFpsSlider, Fill::Required);
  f("textureQualitySlider", _textureQualitySlider, Fill::Required);
  f("resolutionScaleSlider", _resolutionScaleSlider, Fill::Required);
  f("renderScaleSlider", _renderScaleSlider, Fill::Required);
  f("shadowsQuality", _shadowsQuality, Fill::Required);
}

void Window_SettingsGraphics::OnCreated() {
  KorvaneWindow::OnCreated();
  Opening.Add(this, [this](WindowBase&) { Bind(); });
}

void Window_SettingsGraphics::Bind() {
  Settings& settings = Facade::Storage->SharedStorage->Settings;
  _targetFpsSlider->SubscribeSlider(settings.TargetFpsV2, {.LocalizedLabels = false});
  // The setting is a mipmap limit, where larger values mean coarser textures, while the slider
  // stands for quality; hence the reversed order.
  _textureQualitySlider->SubscribeSlider(settings.MipmapLimitV4, {.InverseOrder = true});
  _resolutionScaleSlider->SubscribeSlider(settings.ResolutionScaleV2, 2, 10, 0.5f);
  _renderScaleSlider->SubscribeSlider(settings.RenderScaleV2, 2, 10, 0.5f);
  // The steps come from GraphicsChoice, so that this slider has no list of its own to keep in line
  // with the one there.
  _shadowsQuality->SubscribeSlider<ShadowsQuality>(settings.ShadowsQualityV3, {}, GraphicsChoice::ShadowSteps);
}
