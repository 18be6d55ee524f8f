/*
 * Connects the widgets of the loot label window to the LootLabels settings in the shared storage,
 * in OnCreated rather than at each opening.
 */
#include "game/ui/windows/settings/window_settings_loot_labels.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/settings/widgets/window_settings_slider.hpp"
#include "game/ui/windows/settings/widgets/window_settings_toggle.hpp"

REGISTER_TYPE(Window_SettingsLootLabels);

void Window_SettingsLootLabels::Describe(Fields& f) {
  KorvaneWindow::Describe(f);
  f("labelsEnabled", _labelsEnabled, Fill::Required);
  f("lines", _lines, Fill::Required);
  f("scale", _scale, Fill::Required);
  f("backgroundOpacity", _backgroundOpacity, Fill::Required);
  f("resetAll", _resetAll, Fill::Required);
  f("done", _done, Fill::Required);
}

void Window_SettingsLootLabels::OnCreated() {
  KorvaneWindow::OnCreated();
  LootLabels& labels = Facade::Storage->SharedStorage->Settings.LootLabels;
  _labelsEnabled->Subscribe(labels.Enabled);
  _scale->SubscribeSlider(labels.Scale, 0.5f, 2);
  _backgroundOpacity->SubscribeSlider(labels.BackgroundOpacity);
  _lines->Subscribe(labels.Lines);
  // Tied to the settings object instead of the window, since that is what the handler captures by
  // reference. It touches only the settings; a toggle follows when its property reports the
  // change.
  _resetAll->Clicked.Add(&labels, [&labels] { labels.RestoreToDefaultValues(); });
  _done->Clicked.Add(this, &WindowBase::Close);
}
