// The zone of the movement stick in the window that edits the layout: moved by its body, resized by its corners.
#pragma once
#include <optional>

#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

// The save holds how far the zone's offsets differ from the designed ones. So the zone in this window and that of the
// joystick in the game must have the same design.
class UIMoveStickZoneSetting : public Component, public IDragBegin, public IDrag, public IDragEnd {
 public:
  Event<UIMoveStickZoneSetting&> DragStarted, DragEnded;

  UiRect& Area() const { return *Find<UiRect>(); }
  UiRect& Parent() const { return *Tf().Parent()->Find<UiRect>(); }
  Rect GetZoneRect() const;  // from the parent's lower left corner
  void Save(const Rect& zone);
  void DragCorner(const PointerEvent& event, Vec2 corner);  // as an anchor: (0, 0) is the lower left one
  Vec2 ToParentPoint(Vec2 screen, const Camera* camera) const;

  void OnCreated() override;
  void OnFirstFrame() override { Apply(); }
  void OnDragBegin(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnDragEnd(PointerEvent& event) override;
  void Describe(Fields& f) override { f("minSize", _minSize); }

 private:
  void Apply();
  Vec2 DraggedBy(const PointerEvent& event) const;

  Vec2 _minSize{300, 300};
  Vec2 _defaultOffsetMin, _defaultOffsetMax;
  Rect _dragStartRect;
  Vec2 _dragStartPointer;
  std::optional<int> _dragging;  // the pointer that drags its body or a corner; a second one is ignored
};

// A handle on the zone. Its anchor says which corner it is.
class UIMoveStickZoneCorner : public Component, public IDragBegin, public IDrag, public IDragEnd {
 public:
  void OnDragBegin(PointerEvent& event) override { _zone->OnDragBegin(event); }
  void OnDrag(PointerEvent& event) override { _zone->DragCorner(event, Find<UiRect>()->AnchorMin()); }
  void OnDragEnd(PointerEvent& event) override { _zone->OnDragEnd(event); }
  void Describe(Fields& f) override { f("zone", _zone, Fill::Parent); }

 private:
  Ref<UIMoveStickZoneSetting> _zone;
};
