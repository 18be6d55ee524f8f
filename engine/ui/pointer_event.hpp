// What components hear of pointers and of the focus: they implement the interfaces that they need.
#pragma once
#include <cstdint>

#include "engine/core/ref.hpp"
#include "engine/math/vector.hpp"
#include "engine/scene/scene_object.hpp"

class Camera;

enum class PointerButton : uint8_t { Left, Right, Middle };
enum class MoveDirection : uint8_t { Left, Up, Right, Down };

struct PointerEvent {
  int Id = 0;  // a finger's, from 0 on; the mouse's buttons have -1, -2 and -3
  PointerButton Button = PointerButton::Left;
  Vec2 Position, PressPosition;  // in pixels from the lower left corner of the screen
  Vec2 Delta;                    // since the last frame
  Vec2 Scroll;                   // one notch of a wheel is 3
  Ref<Camera> PressCamera;       // of the canvas that was pressed; none for overlays
  Ref<SceneObject> Over, Pressed, Dragged;
  bool ClickEligible = false;  // a handler may take it back: then the release is no click
  bool UsesThreshold = true;   // a handler of the potential drag may switch it off: then the drag begins at once

  float DragThreshold() const;  // pixels that it may move and still be a click
};

// Press, drag and release go to the nearest object that has a component for them, from the one that was hit upwards. On
// release the order is: up, click, drop, drag end. A drag that begins on another object than the pressed one takes the
// press away from that: it hears "up" and gets no click.
#define POINTER_HANDLER(Interface, Function)  \
  struct Interface {                          \
    virtual void Function(PointerEvent&) = 0; \
                                              \
   protected:                                 \
    ~Interface() = default;                   \
  }
POINTER_HANDLER(IPointerEnter, OnPointerEnter);  // also by its children
POINTER_HANDLER(IPointerExit, OnPointerExit);
POINTER_HANDLER(IPointerDown, OnPointerDown);
POINTER_HANDLER(IPointerUp, OnPointerUp);
POINTER_HANDLER(IPointerClick, OnPointerClick);    // released over what was pressed, however late
POINTER_HANDLER(IDragPotential, OnDragPotential);  // pressed and not moved yet
POINTER_HANDLER(IDragBegin, OnDragBegin);
POINTER_HANDLER(IDrag, OnDrag);  // without it there is no drag
POINTER_HANDLER(IDragEnd, OnDragEnd);
POINTER_HANDLER(IDrop, OnDrop);
POINTER_HANDLER(IScroll, OnScroll);
#undef POINTER_HANDLER

struct ISelect {  // gets the focus
  virtual void OnSelect() = 0;

 protected:
  ~ISelect() = default;
};
struct IDeselect {
  virtual void OnDeselect() = 0;

 protected:
  ~IDeselect() = default;
};
struct IMove {  // has the focus while a direction is pressed
  virtual void OnMove(MoveDirection direction) = 0;

 protected:
  ~IMove() = default;
};
struct ISubmit {
  virtual void OnSubmit() = 0;

 protected:
  ~ISubmit() = default;
};

// What drives the hero is pressed without a look at it: the button beside it takes presses as soon as it is there.
struct IPressedUnseen {
 protected:
  virtual ~IPressedUnseen() = default;
};

// Says for all that lies below its object whether a pointer may hit it there.
struct IHitFilter {
  virtual bool LetsHit(Vec2 screen, const Camera* camera) const = 0;

 protected:
  ~IHitFilter() = default;
};
