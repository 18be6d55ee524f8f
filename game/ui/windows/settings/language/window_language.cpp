/*
 * Builds a grid with one toggle for each locale, all sharing one group and the saved language
 * property. The toggles are made on creation, while fitting the columns and scrolling to the
 * chosen language wait for the first frame. Later resizes only fit the columns again.
 */
#include "game/ui/windows/settings/language/window_language.hpp"

#include "engine/data/types.hpp"
#include "engine/localisation/localisation.hpp"
#include "engine/scene/clone.hpp"
#include "engine/ui/layout/ui_grid.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "engine/ui/widgets/ui_toggle.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/settings/language/language_toggle.hpp"

REGISTER_TYPE(Window_Language);
REGISTER_TYPE(UISettingsLanguageGrid);

void UISettingsLanguageGrid::Describe(Fields& f) {
  f("scroll", _scroll, Fill::Parent);
  f("group", _group, Fill::Self);
  f("grid", _grid, Fill::Self);
  f("toggleTemplate", _template, Fill::Required);
  f("columns", _columns);
}

void UISettingsLanguageGrid::OnCreated() {
  auto& chosen = Facade::Storage->SharedStorage->Settings.SelectedLanguageV4;
  // The group must accept having nothing chosen while the toggles are added, as each starts off.
  _group->AllowsNone = true;
  for (auto& locale : Localisation::Locales()) {
    LanguageToggle& toggle = Clone(*_template, Place::Under(Tf()));
    toggle.BeginInit(*locale, chosen, *_group);
    _toggles.push_back(&toggle);
  }
  for (auto toggle : _toggles) toggle->EndInit();
  _group->AllowsNone = false;
}

void UISettingsLanguageGrid::OnFirstFrame() {
  FitColumns();
  // Applies the new cell sizes first, so that ScrollTo gets the final position of the chosen
  // toggle.
  UiCanvas::FlushAll();
  if (const UiToggle* chosen = _group->On()) _scroll->ScrollTo(chosen->Area());
}

void UISettingsLanguageGrid::FitColumns() {
  // A width of 1000 with spacing 20 and 3 columns leaves 960, so cells are 320 wide. If nothing is
  // left, the old cell size stays.
  const float free = static_cast<UiRect&>(Tf()).Length(Axis::X) - _grid->Spacing().X * float(_columns - 1);
  _grid->SetColumns(_columns);
  if (free > 0) _grid->SetCellSize({free / float(_columns), _grid->CellSize().Y});
}
