// Follows the fingers on an area, and turns the movement of some of them into the steps of a gesture.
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

  struct Gesture {  // in pixels and degrees; the first step of a combination has no changes
    Vec2 Center, CenterDelta;
    float Size = 0, SizeDelta = 0;
    float Angle = 0, AngleDelta = 0;

    Vec2 PreviousCenter() const { return Center - CenterDelta; }
    float SizeRatio() const { return Size - SizeDelta > 1 ? Size / (Size - SizeDelta) : 1; }
  };

  // It lasts until one of its fingers is lifted.
  struct FingerCombination : Shared {
    std::vector<int> IDs;
    std::vector<PointerEvent> Data, PreviousData;  // in the order of the ids
    std::optional<MultitouchHandler::Gesture> Gesture, PreviousGesture;
    Event<const MultitouchHandler::Gesture&> OnChange;
    Event<> OnFinish;

    Vec2 Center() const;
    float Size() const;   // how far the others are from the first finger, on average
    float Angle() const;  // and in which direction
    void Move(const PointerEvent& event);
  };

  std::vector<Finger> Fingers;  // that are down, in the order of their presses
  std::vector<Ptr<FingerCombination>> FingerCombinations;
  Event<int> OnFingerAdded, OnFingerRemoved;  // with how many are down now

  Ptr<FingerCombination> GetFingerCombination(std::initializer_list<size_t> fingerIndices);
  void HandOverToScroll(UiScroll& scroll);  // the finger that is still down goes on panning

  // What a map does with two fingers: the scroll view rests while they are down, and `step` gets their gesture.
  void PinchOver(UiScroll& scroll, Callback<void(const Gesture&)> step, Callback<void()> finished = nullptr);

  void OnPointerDown(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;

 private:
  Task<> HandOver(Ref<UiScroll> scroll);
};
