// Where things of the interface lie: a rectangle that follows the one above it.
#pragma once
#include <array>
#include <optional>

#include "engine/math/bounds.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/ui/layout_size.hpp"

class Camera;

// Objects below a canvas have it for a transform: `scene.Create<UiRect>("Title", &window)`. The anchors are shares of
// the parent's size. The corners keep their offsets from them, or, which is the same, the pivot keeps its anchored
// position and the size differs by the size delta from what lies between the anchors. y goes up.
class UiRect : public Transform {
 public:
  Vec2 AnchorMin() const { return _anchorMin; }
  Vec2 AnchorMax() const { return _anchorMax; }
  Vec2 Pivot() const { return _pivot; }  // the point that its position means, as a share of its own size
  Vec2 AnchoredPosition() const { return _anchoredPosition; }
  Vec2 SizeDelta() const { return _sizeDelta; }
  Vec2 OffsetMin() const { return _anchoredPosition - _sizeDelta * _pivot; }
  Vec2 OffsetMax() const { return _anchoredPosition + _sizeDelta * (Vec2{1, 1} - _pivot); }

  void SetAnchors(Vec2 min, Vec2 max);  // leaves position and size delta as they are
  void SetPivot(Vec2 pivot);
  void SetAnchoredPosition(Vec2 position);
  void SetSizeDelta(Vec2 delta);
  void SetOffsets(Vec2 min, Vec2 max);  // of the lower left and the upper right corner

  Vec2 Size() const { return {Length(Axis::X), Length(Axis::Y)}; }
  float Length(Axis axis) const;
  float OwnLength(Axis axis) const;  // the one that it had before a layout group gave it another
  // Works with any anchors.
  void SetSize(Vec2 size) {
    SetLength(Axis::X, size.X);
    SetLength(Axis::Y, size.Y);
  }
  void SetLength(Axis axis, float length);                                             // the pivot stays where it is
  void Place(Axis axis, float from, float length);  // so far from the parent's left or upper edge, as layout groups do
  void Fill();                                      // lies over the whole parent

  Rect LocalRect() const;                    // around the pivot
  std::array<Vec3, 4> WorldCorners() const;  // lower left, upper left, upper right, lower right
  Rect In(const Transform& space) const;     // around its corners there

  // For overlay canvases there is no camera: the world's units are the pixels of the screen there. None if the camera
  // looks past its plane.
  std::optional<Vec2> ScreenToLocal(Vec2 screen, const Camera* camera = nullptr) const;
  Rect ScreenRect(const Camera* camera = nullptr) const;

  // What its components wish for; layout groups above go by it.
  LayoutSize Wishes(Axis axis);
  void MarkLayout();  // wishes or children have changed: it is laid out again before it is drawn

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

  // What the layout pass knows of it.
  LayoutSize _wishes[2];
  bool _wishesKnown[2]{}, _isLaidOut[2]{}, _sizeNoted = false, _rootNoted = false;
  Vec2 _toldSize{-1, -1};  // to those who want to hear of it
};
