// The transform of interface objects: a rectangle that is placed relative to its parent's rectangle.
#pragma once
#include <array>
#include <optional>

#include "engine/math/bounds.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/ui/layout_size.hpp"

class Camera;

// Graphics on a canvas need it as their transform: `scene.Create<UiRect>("Title", &window)`. The two anchors are
// points in the parent, as shares of its size. The lower left and upper right corners keep their offsets from them. In
// other words, the size is the distance between the anchors plus SizeDelta, and AnchoredPosition is the pivot's
// distance from its place between the anchors. y goes up.
class UiRect : public Transform {
 public:
  Vec2 AnchorMin() const { return _anchorMin; }
  Vec2 AnchorMax() const { return _anchorMax; }
  Vec2 Pivot() const { return _pivot; }  // the point that lies at its position, as a share of its own size
  Vec2 AnchoredPosition() const { return _anchoredPosition; }
  Vec2 SizeDelta() const { return _sizeDelta; }
  Vec2 OffsetMin() const { return _anchoredPosition - _sizeDelta * _pivot; }
  Vec2 OffsetMax() const { return _anchoredPosition + _sizeDelta * (Vec2{1, 1} - _pivot); }

  void SetAnchors(Vec2 min, Vec2 max);  // leaves AnchoredPosition and SizeDelta as they are
  void SetPivot(Vec2 pivot);
  void SetAnchoredPosition(Vec2 position);
  void SetSizeDelta(Vec2 delta);
  void SetOffsets(Vec2 min, Vec2 max);  // from the anchors to the lower left and the upper right corner

  Vec2 Size() const { return {Length(Axis::X), Length(Axis::Y)}; }
  float Length(Axis axis) const;
  float OwnLength(Axis axis) const;  // the length before a layout group changed it
  // Works with any anchors.
  void SetSize(Vec2 size) {
    SetLength(Axis::X, size.X);
    SetLength(Axis::Y, size.Y);
  }
  void SetLength(Axis axis, float length);  // the pivot stays where it is
  // For layout groups. `from` is the distance from the parent's left or upper edge.
  void Place(Axis axis, float from, float length);
  void Fill();  // covers the whole parent

  Rect LocalRect() const;                    // relative to the pivot
  std::array<Vec3, 4> WorldCorners() const;  // lower left, upper left, upper right, lower right
  Rect In(const Transform& space) const;     // the box around its corners, in local coordinates of `space`

  // Returns the point in the plane of the rectangle that is at this place of the screen, relative to the pivot, or
  // nullopt if the camera doesn't see the plane there. `camera` is null for overlay canvases.
  std::optional<Vec2> ScreenToLocal(Vec2 screen, const Camera* camera = nullptr) const;
  Rect ScreenRect(const Camera* camera = nullptr) const;

  // Returns the size that its components ask for. The layout group above uses it.
  LayoutSize Wishes(Axis axis);
  void MarkLayout();  // call it when wishes or a group's settings have changed; takes effect before the next drawing

  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;

 protected:
  Vec3 ComputePosition(Vec3 last) const override;
  void OnShifted(Vec3 by) override;
  void OnParentChanged() override;
  void OnChildrenChanged() override;

 private:
  friend class LayoutPass;
  void MarkLength(Axis axis);
  void MarkHeightWishes();
  UiRect* Above() const;

  Vec2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f}, _anchoredPosition, _sizeDelta{100, 100};
  mutable Vec2 _size;
  mutable bool _lengthKnown[2]{};
  Vec2 _ownSize{-1, -1};  // below 0 while no group has placed it

  LayoutSize _wishes[2];
  bool _wishesKnown[2]{}, _isLaidOut[2]{}, _sizeNoted = false, _rootNoted = false;
  Vec2 _toldSize{-1, -1};  // the last size that IResized components were notified of
};
