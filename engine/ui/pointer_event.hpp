// Pointer and focus events. A component implements the interface of each event that it needs.
#pragma once
#include <cstdint>

#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"
#include "engine/scene/scene_object.hpp"

class Camera;

enum class PointerButton : uint8_t { Left, Right, Middle };
enum class MoveDirection : uint8_t { Left, Up, Right, Down };

struct PointerEvent {
  int Id = 0;  // fingers: 0 and up; mouse buttons: -1, -2 and -3
  PointerButton Button = PointerButton::Left;
  Vec2 Position, PressPosition;  // in pixels from the lower left corner of the screen
  Vec2 Delta;                    // since the last call of UiEvents::Handle
  Vec2 Scroll;                   // one notch of a wheel is 3
  Ref<Camera> PressCamera;       // the camera of the pressed canvas; null for overlays
  Ref<SceneObject> Over, Pressed, Dragged;
  bool ClickEligible = false;  // a handler may set it to false: then the release is no click
  bool UsesThreshold = true;   // OnDragPotential may set it to false, so that the first movement begins the drag

  float DragThreshold() const;  // in pixels; a drag begins when the pointer has moved this far
};

// A press goes to the nearest object that has a component for it, starting at the hit object and going up the tree.
// That object also gets OnPointerUp, wherever the pointer is by then. Drag events go to the nearest object with an
// IDrag. On release the order is: up, click, drop, drag end. If a drag begins on another object than the pressed one,
// the pressed object gets OnPointerUp at once, and no click.
#define POINTER_HANDLER(Interface, Function)  \
  struct Interface {                          \
    virtual void Function(PointerEvent&) = 0; \
                                              \
   protected:                                 \
    ~Interface() = default;                   \
  }
POINTER_HANDLER(IPointerEnter, OnPointerEnter);  // the pointer is over the object or one below it
POINTER_HANDLER(IPointerExit, OnPointerExit);
POINTER_HANDLER(IPointerDown, OnPointerDown);
POINTER_HANDLER(IPointerUp, OnPointerUp);
POINTER_HANDLER(IPointerClick, OnPointerClick);    // released over what was pressed, however late
POINTER_HANDLER(IDragPotential, OnDragPotential);  // pressed and not moved yet
POINTER_HANDLER(IDragBegin, OnDragBegin);
POINTER_HANDLER(IDrag, OnDrag);  // only objects with this interface can be dragged
POINTER_HANDLER(IDragEnd, OnDragEnd);
POINTER_HANDLER(IDrop, OnDrop);
POINTER_HANDLER(IScroll, OnScroll);
#undef POINTER_HANDLER

struct ISelect {  // the object gets the focus
  virtual void OnSelect() = 0;

 protected:
  ~ISelect() = default;
};
struct IDeselect {
  virtual void OnDeselect() = 0;

 protected:
  ~IDeselect() = default;
};
struct IMove {  // a direction is pressed while the object has the focus
  virtual void OnMove(MoveDirection direction) = 0;

 protected:
  ~IMove() = default;
};
struct ISubmit {
  virtual void OnSubmit() = 0;

 protected:
  ~ISubmit() = default;
};

// Marks the control on the component's object as one that drives the hero. Players press such controls without looking,
// so presses count as soon as the control appears.
struct IPressedUnseen {
 protected:
  virtual ~IPressedUnseen() = default;
};

// Decides whether a pointer at this point can hit the graphics on the component's object and below it.
struct IHitFilter {
  virtual bool LetsHit(Vec2 screen, const Camera* camera) const = 0;

 protected:
  ~IHitFilter() = default;
};
