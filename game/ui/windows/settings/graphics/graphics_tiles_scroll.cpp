/*
 * Works out how many tiles fit into an area, and drives the list that scrolls when not all of them
 * do. SetScrolls switches the behaviour as a whole: while it is off, Reveal, drags and the wheel
 * are ignored here. A drag, the wheel and a Reveal that moves the list all raise ScrolledByPlayer.
 */
#include "game/ui/windows/settings/graphics/graphics_tiles_scroll.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "game/ui/kit/widgets/soft_list_edges.hpp"

REGISTER_TYPE(GraphicsTilesScroll);

GraphicsTileGrid GraphicsTileGrid::Fit(Vec2 area, int tiles, Vec2 minTile, float spacing) {
  // A row of n tiles has n - 1 gaps, so one spacing is added to the room before dividing: a room
  // of 620 with tiles of 200 and a spacing of 10 gives 630 / 210 = 3. The result is at least 1, so
  // in a room that is too small the cell becomes smaller than the minimum.
  auto howMany = [spacing](float room, float each) { return std::max(1, int((room + spacing) / (each + spacing))); };
  auto lengthOfEach = [spacing](float room, int count) { return (room - float(count - 1) * spacing) / float(count); };
  GraphicsTileGrid grid;
  grid.Columns = howMany(area.X, minTile.X);
  // Rounds up: 7 tiles in 3 columns give (7 + 2) / 3 = 3 rows, and no tiles give 0.
  grid.Rows = (tiles + grid.Columns - 1) / grid.Columns;
  grid.VisibleRows = std::min(grid.Rows, howMany(area.Y, minTile.Y));
  // Without tiles there are 0 visible rows, and the maximum keeps that out of the division.
  grid.Cell = {lengthOfEach(area.X, grid.Columns), lengthOfEach(area.Y, std::max(1, grid.VisibleRows))};
  return grid;
}

void GraphicsTilesScroll::Describe(Fields& f) {
  f("scroll", _scroll, Fill::Self);
  f("mask", _mask, Fill::Self);
  f("scrollBar", _scrollbar, Fill::Required);
  f("fade", _fade);
  f("revealSeconds", _revealSeconds);
}

UiRect& GraphicsTilesScroll::Viewport() const { return _scroll->Viewport(); }
UiRect& GraphicsTilesScroll::Content() const { return *_scroll->Content(); }
float GraphicsTilesScroll::MaxOffset() const { return std::max(0.f, _scroll->Overflow().Y); }

void GraphicsTilesScroll::SetScrolls(bool scrolls) {
  _scrolls = scrolls;
  _scroll->Vertical = scrolls;
  _scroll->Stop();
  _scrollbar->SetActive(scrolls);
  if (scrolls) return;
  _reveal.Kill();
  // Everything fits now, so an offset left from scrolling would hide the upper rows with no way to
  // get them back.
  Content().SetAnchoredPosition({Content().AnchoredPosition().X, 0});
}

void GraphicsTilesScroll::OnLateFrame() { SoftenListEdges(*_mask, *_scroll, _fade, _fade); }

void GraphicsTilesScroll::Reveal(const UiRect& tile) {
  if (!_scrolls) return;
  const Rect view = Viewport().LocalRect(), place = tile.In(Viewport());
  // Y grows upwards. In a view from 0 to 400, a tile from 350 to 450 sticks out above and gives
  // -50, and one from -60 to 100 sticks out below and gives +60. A tile that fits gives 0, and the
  // list stays.
  const float delta = place.Max.Y > view.Max.Y ? view.Max.Y - place.Max.Y : std::max(0.f, view.Min.Y - place.Min.Y);
  if (std::abs(delta) < 0.01f) return;
  const Vec2 from = Content().AnchoredPosition();
  const Vec2 to{from.X, std::clamp(from.Y + delta, 0.f, MaxOffset())};
  // Scrolling that is still under way, or an older reveal, would move the content against the new
  // tween.
  _scroll->Stop();
  _reveal.Kill();
  _reveal = Tweens::Value(this, from, to, _revealSeconds, [this](Vec2 at) { Content().SetAnchoredPosition(at); });
  _reveal.Ease(Ease::OutCubic).On(Clock::Unscaled);
  ScrolledByPlayer.RaiseGuarded();
}

void GraphicsTilesScroll::OnDragBegin(PointerEvent&) {
  if (!_scrolls) return;
  // The drag takes over; a running reveal would pull the list away from the finger.
  _reveal.Kill();
  ScrolledByPlayer.RaiseGuarded();
}

void GraphicsTilesScroll::OnScroll(PointerEvent&) {
  if (_scrolls) ScrolledByPlayer.RaiseGuarded();
}
