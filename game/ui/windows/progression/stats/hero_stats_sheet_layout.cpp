/*
 * Fits the sheet into the space to the right of the left block, and runs the two arrows that
 * scroll its columns. Enabling or resizing only sets a dirty flag; the next late frame flushes the
 * canvas and does the fitting, so that it measures settled rectangles. The arrows are updated on
 * every late frame, from the scroll offset and from the lit rows that were last handed in. Those
 * rows also decide what a click does: it goes to the nearest hidden one, or on by most of a page
 * if there is none.
 */
#include "game/ui/windows/progression/stats/hero_stats_sheet_layout.hpp"

#include "engine/data/types.hpp"
#include "engine/tween/tweens.hpp"
#include "engine/ui/ui_canvas.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_mask.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/ui/kit/animation/move_animation.hpp"
#include "game/ui/kit/widgets/soft_list_edges.hpp"

REGISTER_TYPE(HeroStatsSheetLayout);

void HeroStatsSheetLayout::Describe(Fields& f) {
  // May be empty: the sheet then starts at the left edge of its own area.
  f("leftBlock", _leftBlock);
  f("dim", _dim, Fill::Required);
  f("panel", _panel, Fill::Required);
  f("panelMove", _panelMove, Fill::Required);
  f("content", _content, Fill::Required);
  f("columns", _columns, Fill::Required);
  f("columnsMask", _columnsMask, Fill::Required);
  f("gap", _gap);
  f("paddingLeft", _paddingLeft);
  f("paddingRight", _paddingRight);
  f("paddingTop", _paddingTop);
  f("paddingBottom", _paddingBottom);
  f("maxScale", _maxScale);
  f("up", _up);
  f("down", _down);
  f("arrowColor", _arrowColor);
  f("badgeColor", _badgeColor);
  f("badgeInk", _badgeInk);
  f("arrowFade", _arrowFade);
  f("arrowPulse", _arrowPulse);
  f("arrowPulseDuration", _arrowPulseDuration);
  f("arrowScrollDuration", _arrowScrollDuration);
  f("arrowRowMargin", _arrowRowMargin);
  f("arrowPage", _arrowPage);
}

void HeroStatsSheetLayout::OnCreated() {
  _up.Button->Clicked.Add(this, [this] { ScrollToLitRow(Direction::Up); });
  _down.Button->Clicked.Add(this, [this] { ScrollToLitRow(Direction::Down); });
  _up.Hide();
  _down.Hide();
}

// Resets the arrows, so that they fade in and pulse afresh when the sheet is enabled again.
void HeroStatsSheetLayout::OnDisabled() {
  _scrollTween.Kill();
  _up.Hide();
  _down.Hide();
}

void HeroStatsSheetLayout::OnLateFrame() {
  if (_isDirty) {
    UiCanvas::FlushAll();
    // Cleared between the two calls on purpose: a resize reported during the flush is covered by
    // this Fit, while one reported during Fit leads to another on the next frame.
    _isDirty = false;
    Fit();
  }
  UpdateArrows();
}

void HeroStatsSheetLayout::Fit() {
  const Rect area = static_cast<UiRect&>(Tf()).LocalRect();
  float start = area.Min.X;
  for (auto block : _leftBlock) start = std::max(start, block->In(Tf()).Max.X);
  _dim->SetOffsets({start - area.Min.X, _dim->OffsetMin().Y}, _dim->OffsetMax());

  const float width = _content->Length(Axis::X);
  const float room = area.Max.X - start - _gap - _paddingLeft - _paddingRight;
  // Guards the division below. The panel and the content then keep their last size, though the dim
  // has already moved.
  if (room <= 0 || width <= 0) return;
  // With 1000 of room, content 800 wide is scaled by 1.25, while content 600 wide would need 1.67
  // and stops at the default maximum of 1.3.
  const float scale = std::min(_maxScale, room / width);
  _panel->SetLength(Axis::X, _paddingLeft + _paddingRight + width * scale + _panelMove->RestPosition().X);
  _content->SetAnchoredPosition({_paddingLeft, -_paddingTop});
  _content->SetLocalScale({scale, scale, 1});
  // This length is measured before scaling, hence the division. An area 900 high leaves 766 with
  // the default paddings; at a scale of 1.25 the length is 612.8, which fills 766 on screen.
  _content->SetLength(Axis::Y, (area.Height() - _paddingTop - _paddingBottom) / scale);
}

float HeroStatsSheetLayout::Offset() const { return _columns->Content()->AnchoredPosition().Y; }
// 0 when everything fits, which turns the down arrow off and keeps a click from scrolling.
float HeroStatsSheetLayout::Range() const { return std::max(0.f, _columns->Overflow().Y); }

void HeroStatsSheetLayout::UpdateArrows() {
  const float above = Offset(), below = Range() - above;
  SoftenListEdges(*_columnsMask, *_columns, _columnsMask->Softness().Y);
  // Ignores a remainder of up to 1, so an arrow doesn't linger when the list has practically
  // reached its end.
  _up.Set(*this, above > 1, HiddenLitRows(Direction::Up).Count);
  _down.Set(*this, below > 1, HiddenLitRows(Direction::Down).Count);
}

// A lit row counts as hidden if it sticks out past the edge in this direction and less than half
// of it is visible. With the view's top at 0, a row from -10 to 30 shows 10 of its 40 and counts,
// with 30 to scroll; a row from -25 to 15 shows 25 and doesn't.
HeroStatsSheetLayout::HiddenRows HeroStatsSheetLayout::HiddenLitRows(Direction direction) const {
  const Rect view = _columns->Viewport().LocalRect();
  HiddenRows hidden;
  for (auto row : _litRows) {
    if (!row->Object().ActiveInTree()) continue;
    const Rect place = row->In(_columns->Viewport());
    const float visible = std::min(place.Max.Y, view.Max.Y) - std::max(place.Min.Y, view.Min.Y);
    const float beyond = direction == Direction::Up ? place.Max.Y - view.Max.Y : view.Min.Y - place.Min.Y;
    if (beyond <= 0 || visible >= place.Height() / 2) continue;
    hidden.Nearest = hidden.Count == 0 ? beyond : std::min(hidden.Nearest, beyond);
    ++hidden.Count;
  }
  return hidden;
}

void HeroStatsSheetLayout::ScrollToLitRow(Direction direction) {
  const HiddenRows hidden = HiddenLitRows(direction);
  const float step =
      hidden.Count > 0 ? hidden.Nearest + _arrowRowMargin : _columns->Viewport().Length(Axis::Y) * _arrowPage;
  StopScrolling();
  // The offset grows downwards while Up is 1, hence the minus: a step of 400 down from 100 leads
  // to 500, or to the end of the range if that comes first.
  const float target = std::clamp(Offset() - step * float(direction), 0.f, Range());
  auto scroll = [this](float offset) { _columns->Content()->SetAnchoredPosition({0, offset}); };
  _scrollTween = Tweens::Value(this, Offset(), target, _arrowScrollDuration, scroll).On(Clock::Unscaled);
}

// Both the tween and the scroll widget can move the content, so both must stop before a new
// position is set.
void HeroStatsSheetLayout::StopScrolling() {
  _scrollTween.Kill();
  _columns->Stop();
}

void HeroStatsSheetLayout::ScrollToTop() {
  StopScrolling();
  _columns->Content()->SetAnchoredPosition({});
}

void HeroStatsSheetLayout::SetLitRows(std::span<const Ref<UiRect>> rows, Color color) {
  // Copied, because the caller reuses its list. The arrows pick up the rows and the color on the
  // next late frame.
  _litRows.assign(rows.begin(), rows.end());
  _litColor = color;
}

void HeroStatsSheetLayout::ScrollArrow::Describe(Fields& f) {
  f("button", Button, Fill::Required);
  f("group", _group, Fill::Required);
  f("badge", _badge, Fill::Required);
  f("icon", _icon, Fill::Required);
  f("count", _countLabel, Fill::Required);
}

// Runs on every late frame, so the text, the fade and the pulse are touched only when their state
// changes; std::exchange stores the new state and returns the old one to compare.
void HeroStatsSheetLayout::ScrollArrow::Set(HeroStatsSheetLayout& owner, bool isShown, int litCount) {
  const bool isLit = litCount >= 1;
  _badge->SetTint(isLit ? owner._litColor : owner._badgeColor);
  _icon->SetTint(isLit ? owner._badgeInk : owner._arrowColor);
  _countLabel->Object().SetActive(isLit);
  // _count is left alone while nothing is lit, and so matches the label's text: going from 3 to 0
  // and back to 3 needs no new text.
  if (isLit && std::exchange(_count, litCount) != litCount) _countLabel->SetText(std::to_string(litCount));
  if (std::exchange(_isShown, isShown) != isShown) Fade(owner);
  if (std::exchange(_isPulsing, isLit) != isLit) Pulse(owner);
}

void HeroStatsSheetLayout::ScrollArrow::Fade(HeroStatsSheetLayout& owner) {
  // Clicks are switched at once, and only the alpha takes time. It starts from its current value,
  // so turning round halfway doesn't jump.
  _group->SetBlocksHits(_isShown);
  _group->SetInteractable(_isShown);
  _fade.Kill();
  auto fade = [group = _group](float alpha) { group->SetAlpha(alpha); };
  _fade = Tweens::Value(&owner, _group->Alpha(), _isShown ? 1.f : 0.f, owner._arrowFade, fade).On(Clock::Unscaled);
}

void HeroStatsSheetLayout::ScrollArrow::Pulse(HeroStatsSheetLayout& owner) {
  auto grow = [badge = _badge](float scale) { badge->Tf().SetLocalScale(Vec3::One * scale); };
  _pulse.Kill();
  // A killed pulse can leave the badge at any size in between, so it goes back to 1 before a new
  // pulse starts or the badge rests.
  grow(1);
  if (!_isPulsing) return;
  _pulse = Tweens::Value(&owner, 1.f, owner._arrowPulse, owner._arrowPulseDuration, grow);
  _pulse.Ease(Ease::InOutSine).Yoyo().On(Clock::Unscaled);
}

void HeroStatsSheetLayout::ScrollArrow::Hide() {
  _fade.Kill();
  _pulse.Kill();
  _isShown = false;
  _isPulsing = false;
  // The tweens and flags above are reset even if these references are empty.
  if (!_group || !_badge) return;
  _group->SetAlpha(0);
  _group->SetBlocksHits(false);
  _group->SetInteractable(false);
  _badge->Tf().SetLocalScale(Vec3::One);
}
