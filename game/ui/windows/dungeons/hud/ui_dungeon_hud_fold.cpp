/*
 * Keeps the saved collapsed flag and the panel in step. A tap flips the flag, passes the hint
 * counter through HudFoldHint and calls Apply, which reads the settings again and redraws. Updated
 * is raised last, so a listener that asks for Count gets the new hints.
 */
#include "game/ui/windows/dungeons/hud/ui_dungeon_hud_fold.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "game/dungeons/logic/run/dungeon_hud.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(UIDungeonHudFold);

static Settings& Saved() { return Facade::Storage->SharedStorage->Settings; }

void UIDungeonHudFold::Describe(Fields& f) {
  f("button", _button, Fill::Required);
  f("arrow", _arrow, Fill::Required);
  f("details", _details);
  f("summary", _summary);
  f("expandedArrowAngle", _expandedArrowAngle);
  f("collapsedArrowAngle", _collapsedArrowAngle);
}

void UIDungeonHudFold::OnCreated() { _button->Clicked.Add(this, &UIDungeonHudFold::Toggle); }

int UIDungeonHudFold::Count() const { return HudFoldHint::Badge(Saved().DungeonHudFoldHints); }

void UIDungeonHudFold::Toggle() {
  Settings& saved = Saved();
  saved.DungeonHudCollapsed = !saved.DungeonHudCollapsed;
  saved.DungeonHudFoldHints = HudFoldHint::AfterTap(saved.DungeonHudFoldHints);
  Apply();
  Updated.RaiseGuarded();
}

void UIDungeonHudFold::Apply() {
  const bool isCollapsed = Saved().DungeonHudCollapsed;
  // Details and summary are optional, so a panel may have just one of them. The arrow is a
  // required field and isn't checked.
  if (_details) _details->SetActive(!isCollapsed);
  if (_summary) _summary->SetActive(isCollapsed);
  _arrow->SetLocalRotation(Quat::Euler(0, 0, isCollapsed ? _collapsedArrowAngle : _expandedArrowAngle));
}
