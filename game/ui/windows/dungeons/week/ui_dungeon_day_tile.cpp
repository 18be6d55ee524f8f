/*
 * Draws one day of a week, lit while it is open and with dimmed texts once it has passed.
 */
#include "game/ui/windows/dungeons/week/ui_dungeon_day_tile.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(UIDungeonDayTile);

void UIDungeonDayTile::Describe(Fields& f) {
  f("lit", _lit, Fill::Required);
  f("edge", _edge, Fill::Required);
  f("day", _day, Fill::Required);
  f("date", _date, Fill::Required);
  f("today", _today, Fill::Required);
}

void UIDungeonDayTile::ShowDate(DungeonDate date) { _date->SetText(std::to_string(date.Day)); }

void UIDungeonDayTile::SetOpen(bool open, float passedTextAlpha) {
  _lit->SetEnabled(open);
  _edge->SetEnabled(open);
  // Changes only the alpha, so each label keeps its own colour.
  for (auto& text : {_day, _date}) text->Label().SetTint(text->Label().Tint().WithAlpha(open ? 1 : passedTextAlpha));
}

// The cast isn't checked at run time, so the component must sit on an object whose transform is a
// UiRect.
UiRect& UIDungeonDayTile::Area() const { return static_cast<UiRect&>(Tf()); }
UiGraphic& UIDungeonDayTile::TodayMark() const { return _today->Label(); }
