/*
 * Derives a rectangle's size and place from its anchors and its parent, and computes them only
 * when they are asked for. Setters store a value and mark what depends on it: lengths are marked
 * downwards through stretched children, wishes upwards through the groups that use them. Length
 * and Wishes fill their caches again on the next read. What LayoutPass has to handle is noted with
 * it along the way.
 */
#include "engine/ui/ui_rect.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/canvas_drawing.hpp"
#include "engine/ui/layout/layout_pass.hpp"
#include "engine/ui/screen_space.hpp"

REGISTER_TYPE(UiRect);

void UiRect::Describe(Fields& f) {
  Transform::Describe(f);
  f("anchorMin", _anchorMin);
  f("anchorMax", _anchorMax);
  f("pivot", _pivot);
  f("anchoredPosition", _anchoredPosition);
  f("sizeDelta", _sizeDelta);
}

UiRect* UiRect::Above() const { return As<UiRect>(Parent()); }

float UiRect::Length(Axis axis) const {
  const int i = int(axis);
  // With anchors at 0 and 1, a SizeDelta of -20 and a parent 200 long, the length is 180. If the
  // anchors coincide, the parent isn't asked, so its length doesn't matter.
  if (!std::exchange(_lengthKnown[i], true)) {
    const float share = On(axis, _anchorMax) - On(axis, _anchorMin);
    UiRect* above = share == 0 ? nullptr : Above();
    On(axis, _size) = On(axis, _sizeDelta) + (above ? above->Length(axis) * share : 0);
  }
  return On(axis, _size);
}

float UiRect::OwnLength(Axis axis) const { return On(axis, _ownSize) < 0 ? Length(axis) : On(axis, _ownSize); }

Rect UiRect::LocalRect() const {
  const Vec2 size = Size(), min = -_pivot * size;
  return {min, min + size};
}

Vec3 UiRect::ComputePosition(Vec3 last) const {
  Vec2 at = _anchoredPosition;
  if (UiRect* above = Above()) {
    Vec2 anchor = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
    // The anchor point is measured from the parent's pivot: an anchor at 1 in a parent 200 wide
    // with its pivot at 0.5 adds 100.
    at += (anchor - above->_pivot) * above->Size();
  }
  return {at.X, at.Y, last.Z};
}

// Keeps a shift in the anchored position, so that ComputePosition includes it from then on.
void UiRect::OnShifted(Vec3 by) { _anchoredPosition += Vec2{by.X, by.Y}; }

// Call it when a length has changed. Rectangles that depend on it are marked too; components are notified before the
// next drawing.
void UiRect::MarkLength(Axis axis) {
  const int i = int(axis);
  // Comes before the early return, since new anchors or a new pivot move the rectangle even when
  // its length is already unknown.
  MarkUnplaced();
  // Reading a stretched child's length reads this one too, so while this one is unknown no such
  // child has a known length and the walk can end.
  if (!std::exchange(_lengthKnown[i], false)) return;
  _isLaidOut[1] = false;
  if (axis == Axis::X) {
    _isLaidOut[0] = false;
    MarkHeightWishes();
  }
  for (Transform* child : Children())
    if (auto* rect = As<UiRect>(child)) {
      // A child whose anchors coincide keeps its length and only moves.
      if (On(axis, rect->_anchorMin) == On(axis, rect->_anchorMax))
        rect->MarkUnplaced();
      else
        rect->MarkLength(axis);
    }
  LayoutPass::NoteSize(*this);
}

// Wishes for a height depend on the width, and those of a group on its children, so all rectangles above are marked
// too.
void UiRect::MarkHeightWishes() {
  for (UiRect* at = this; at && std::exchange(at->_wishesKnown[1], false);) at = at->Above();
}

void UiRect::SetAnchors(Vec2 min, Vec2 max) {
  if (min == _anchorMin && max == _anchorMax) return;
  _anchorMin = min;
  _anchorMax = max;
  MarkLength(Axis::X);
  MarkLength(Axis::Y);
}

void UiRect::SetPivot(Vec2 pivot) {
  if (pivot == _pivot) return;
  _pivot = pivot;
  _toldSize = {-1, -1};  // notifies components even if the size is the same, since meshes are built around the pivot
  MarkLength(Axis::X);
  MarkLength(Axis::Y);
}

void UiRect::SetAnchoredPosition(Vec2 position) {
  if (position == _anchoredPosition) return;
  _anchoredPosition = position;
  MarkUnplaced();
}

void UiRect::SetSizeDelta(Vec2 delta) {
  for (Axis axis : {Axis::X, Axis::Y})
    if (On(axis, delta) != On(axis, _sizeDelta)) {
      On(axis, _sizeDelta) = On(axis, delta);
      MarkLength(axis);
      LayoutPass::NoteOwnLength(*this, axis);
    }
}

void UiRect::SetOffsets(Vec2 min, Vec2 max) {
  SetSizeDelta(max - min);
  // Needs the new size: offsets of 10 and -10 give a SizeDelta of -20 and, with the pivot at 0.5,
  // a position of 0.
  SetAnchoredPosition(min + _sizeDelta * _pivot);
}

void UiRect::SetLength(Axis axis, float length) {
  Vec2 delta = _sizeDelta;
  // Adds only the difference, so the parent's share stays in: from 180 to 200, a SizeDelta of -20
  // becomes 0.
  On(axis, delta) += length - Length(axis);
  SetSizeDelta(delta);
}

void UiRect::Place(Axis axis, float from, float length) {
  // Read before anything changes, as afterwards Length would give the group's length. If a group
  // has placed it before, this is still the length from before that.
  const float own = OwnLength(axis);
  Vec2 min = _anchorMin, max = _anchorMax, position = _anchoredPosition, delta = _sizeDelta;
  const float pivot = On(axis, _pivot);
  On(axis, min) = On(axis, max) = axis == Axis::X ? 0 : 1;
  On(axis, delta) = length;
  // Both anchors now lie on the parent's left or upper edge, and y goes up, hence the minus. With
  // `from` 10, length 40 and pivot 0.5, x becomes 30 and y becomes -30.
  On(axis, position) = axis == Axis::X ? from + length * pivot : -from - length * (1 - pivot);
  SetAnchors(min, max);
  SetSizeDelta(delta);
  SetAnchoredPosition(position);
  On(axis, _ownSize) = own;
}

void UiRect::Fill() {
  SetAnchors({0, 0}, {1, 1});
  SetOffsets({0, 0}, {0, 0});
}

std::array<Vec3, 4> UiRect::WorldCorners() const {
  const Rect r = LocalRect();
  return {ToWorld({r.Min.X, r.Min.Y, 0}), ToWorld({r.Min.X, r.Max.Y, 0}), ToWorld({r.Max.X, r.Max.Y, 0}),
          ToWorld({r.Max.X, r.Min.Y, 0})};
}

Rect UiRect::In(const Transform& space) const {
  const Mat4 toSpace = Inverse(space.ToWorldMatrix());
  Bounds box = Bounds::Nothing();
  // Takes all four corners, as any of them can be the outermost once the rectangle is rotated.
  for (Vec3 corner : WorldCorners()) box = box.With(toSpace.Point(corner));
  return {{box.Min.X, box.Min.Y}, {box.Max.X, box.Max.Y}};
}

std::optional<Vec2> UiRect::ScreenToLocal(Vec2 screen, const Camera* camera) const {
  return ScreenSpace::ToPlane(*this, screen, camera);
}

Rect UiRect::ScreenRect(const Camera* camera) const {
  Bounds box = Bounds::Nothing();
  for (Vec3 corner : WorldCorners()) {
    Vec2 point = ScreenSpace::Of(corner, camera);
    box = box.With(Vec3{point.X, point.Y, 0});
  }
  return {{box.Min.X, box.Min.Y}, {box.Max.X, box.Max.Y}};
}

LayoutSize UiRect::Wishes(Axis axis) {
  const int i = int(axis);
  // The result is kept until MarkLayout or, for the height, MarkHeightWishes clears the flag.
  if (!std::exchange(_wishesKnown[i], true)) _wishes[i] = LayoutPass::Measure(*this, axis);
  return _wishes[i];
}

void UiRect::MarkLayout() {
  for (UiRect* at = this;; at = at->Above()) {
    for (int i : {0, 1}) at->_wishesKnown[i] = at->_isLaidOut[i] = false;
    // A group arranges its children by their wishes, so the climb goes on while there is a group
    // above. For a text in a row in a column, the column is noted as the root.
    if (UiRect* above = at->Above(); above && LayoutPass::HasGroup(*above)) continue;
    if (at != this || LayoutPass::HasGroup(*at) || LayoutPass::HasFitter(*at)) LayoutPass::NoteRoot(*at);
    return;
  }
}

void UiRect::OnParentChanged() {
  for (Axis axis : {Axis::X, Axis::Y}) MarkLength(axis);
}

void UiRect::OnChildrenChanged() {
  if (LayoutPass::HasGroup(*this)) MarkLayout();
  CanvasDrawing::MarkOrder(*this);
}

void UiRect::OnEnabled() {
  LayoutPass::NoteSize(*this);
  MarkLayout();
}

void UiRect::OnDisabled() {
  // The group above has to close the gap. The marking starts there, not here, as this rectangle is
  // going away.
  if (UiRect* above = Above(); above && above->Running() && LayoutPass::HasGroup(*above)) above->MarkLayout();
}
