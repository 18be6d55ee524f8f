// A day in the week that the notice of a new week shows.
#pragma once
#include "engine/scene/component.hpp"
#include "game/dungeons/logic/dungeon_date.hpp"

class UILocalizedLabel;
class UiGraphic;
class UiRect;

class UIDungeonDayTile : public Component {
 public:
  void ShowDate(DungeonDate date);
  void SetOpen(bool open, float passedTextAlpha);  // false: the day has passed

  UiRect& Area() const;
  UiGraphic& TodayMark() const;  // the caption "today", visible only on today's tile

  void Describe(Fields& f) override;

 private:
  Ref<UiGraphic> _lit, _edge;
  Ref<UILocalizedLabel> _day, _date, _today;
};
