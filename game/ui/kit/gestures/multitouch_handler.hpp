// Tracks the fingers on an area, and turns the movement of several fingers into a gesture.
#pragma once
#include <vector>

#include "engine/core/event.hpp"
#include "engine/core/shared.hpp"
#include "engine/scene/component.hpp"
#include "engine/ui/pointer_event.hpp"

class UiScroll;

class MultitouchHandler : public Component, public IPointerDown, public IDrag, public IPointerUp {
 public:
  struct Finger {
    int ID = 0;
    PointerEvent Data, PreviousData;
  };

  struct Gesture {  // in pixels and degrees; the deltas are 0 in the first step
    Vec2 Center, CenterDelta;
    float Size = 0, SizeDelta = 0;
    float Angle = 0, AngleDelta = 0;

    Vec2 PreviousCenter() const { return Center - CenterDelta; }
    float SizeRatio() const { return Size - SizeDelta > 1 ? Size / (Size - SizeDelta) : 1; }
  };

  // Several fingers that make a gesture together. The combination ends when one of them is lifted.
  struct FingerCombination : Shared {
    std::vector<int> IDs;
    std::vector<PointerEvent> Data, PreviousData;  // in the order of IDs
    std::optional<MultitouchHandler::Gesture> Gesture, PreviousGesture;
    Event<const MultitouchHandler::Gesture&> OnChange;
    Event<> OnFinish;

    Vec2 Center() const;
    float Size() const;   // the average distance of the other fingers from the first
    float Angle() const;  // the average direction from the first finger to the others
    void Move(const PointerEvent& event);
  };

  std::vector<Finger> Fingers;  // the fingers that are down, in the order of their presses
  std::vector<Ptr<FingerCombination>> FingerCombinations;
  Event<int> OnFingerAdded, OnFingerRemoved;  // with the number of fingers that are down now

  Ptr<FingerCombination> GetFingerCombination(std::initializer_list<size_t> fingerIndices);
  void HandOverToScroll(UiScroll& scroll);  // lets the finger that is still down pan the scroll view

  // For maps that are zoomed with two fingers: while both are down, `step` gets the gesture and `scroll` is disabled.
  void PinchOver(UiScroll& scroll, Callback<void(const Gesture&)> step, Callback<void()> finished = nullptr);

  void OnPointerDown(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;

 private:
  Task<> HandOver(Ref<UiScroll> scroll);
};
