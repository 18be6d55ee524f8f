// A control in the window that edits the layout: tapped to be selected, dragged to be moved.
#pragma once
#include <optional>

#include "engine/localisation/loc_string.hpp"
#include "engine/ui/pointer_event.hpp"
#include "engine/ui/ui_rect.hpp"

class UiButton;
struct MobileUIControl;

// Every step of a drag is saved, and the control in play follows the save.
class UIControlSetting : public Component, public IDragBegin, public IDrag, public IDragEnd {
 public:
  Event<UIControlSetting&> Tapped, DragStarted, Dragged, DragEnded;

  MobileUIControl& Cache() const;
  const LocString& Title() const { return _title; }
  bool IsSelected() const;
  void SetSelected(bool selected) { _selection->SetActive(selected); }

  UiRect& RectTransform() const { return *Find<UiRect>(); }
  UiRect& Frame() const { return _frame ? *_frame : RectTransform(); }  // the part that lines up with other controls
  Camera* CanvasCamera() const;
  Rect ScreenRect() const { return Frame().ScreenRect(CanvasCamera()); }

  void MoveTo(Vec2 anchoredPosition);
  void ShiftBy(Vec2 pixels);
  Vec2 ToParentPoint(Vec2 screen, const Camera* camera) const;

  void OnCreated() override;
  void OnDragBegin(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnDragEnd(PointerEvent& event) override;
  void Describe(Fields& f) override;

 private:
  Ref<UiButton> _button;
  Ref<SceneObject> _selection;
  Ref<UiRect> _frame;
  LocString _title;

  Vec2 _dragStartPosition, _dragStartPointer;
  std::optional<int> _dragging;  // the pointer that drags it; a second one is ignored
};
