// The list of the graphics tiles: how many fit, and how it scrolls if not all do.
#pragma once
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"
#include "engine/ui/pointer_event.hpp"

class UiMask;
class UiRect;
class UiScroll;

struct GraphicsTileGrid {
  // The columns fill the width of `area` exactly, and the visible rows its height.
  static GraphicsTileGrid Fit(Vec2 area, int tiles, Vec2 minTile, float spacing);
  bool Scrolls() const { return VisibleRows < Rows; }

  int Columns = 1, Rows = 0, VisibleRows = 0;
  Vec2 Cell;
};

class GraphicsTilesScroll : public Component, public IDragBegin, public IScroll {
 public:
  Event<> ScrolledByPlayer;

  bool Scrolls() const { return _scrolls; }
  void SetScrolls(bool scrolls);
  void Reveal(const UiRect& tile);
  UiRect& Viewport() const;
  UiRect& Content() const;
  float MaxOffset() const;

  void OnLateFrame() override;
  void OnDragBegin(PointerEvent&) override;
  void OnScroll(PointerEvent&) override;
  void Describe(Fields& f) override;

 private:
  Ref<UiScroll> _scroll;
  Ref<UiMask> _mask;
  Ref<SceneObject> _scrollbar;
  float _fade = 30, _revealSeconds = 0.2f;

  bool _scrolls = false;
  Tween _reveal;
};
