#include "game/ui/kit/gestures/multitouch_handler.hpp"

#include "engine/core/wait.hpp"
#include "engine/data/types.hpp"
#include "engine/ui/widgets/ui_scroll.hpp"
#include "game/core/collection_extensions.hpp"

REGISTER_TYPE(MultitouchHandler);

using FingerCombination = MultitouchHandler::FingerCombination;

Vec2 FingerCombination::Center() const {
  Vec2 sum;
  for (auto& finger : Data) sum += finger.Position;
  return sum / float(Data.size());
}

float FingerCombination::Size() const {
  float sum = 0;
  for (auto& finger : Data) sum += Distance(Data.front().Position, finger.Position);
  return Data.size() > 1 ? sum / float(Data.size() - 1) : 0;
}

float FingerCombination::Angle() const {
  constexpr float Degrees = 57.29578f;
  float sum = 0;
  for (auto& finger : Data) {
    const Vec2 way = finger.Position - Data.front().Position;
    sum += std::atan2(way.Y, way.X) * Degrees;
  }
  return Data.size() > 1 ? sum / float(Data.size() - 1) : 0;
}

void FingerCombination::Move(const PointerEvent& event) {
  PreviousData = Data;
  *std::ranges::find(Data, event.Id, &PointerEvent::Id) = event;

  PreviousGesture = Gesture;
  MultitouchHandler::Gesture step{.Center = Center(), .Size = Size(), .Angle = Angle()};
  if (PreviousGesture) {
    step.CenterDelta = step.Center - PreviousGesture->Center;
    step.SizeDelta = step.Size - PreviousGesture->Size;
    step.AngleDelta = step.Angle - PreviousGesture->Angle;
  }
  Gesture = step;
  OnChange.Raise(step);
}

Ptr<FingerCombination> MultitouchHandler::GetFingerCombination(std::initializer_list<size_t> fingerIndices) {
  const auto wanted = Make<FingerCombination>();
  for (size_t index : fingerIndices) {
    wanted->IDs.push_back(Fingers.at(index).ID);
    wanted->Data.push_back(Fingers[index].Data);
  }
  for (auto& known : FingerCombinations)
    if (std::ranges::is_permutation(known->IDs, wanted->IDs)) return known;
  wanted->PreviousData = wanted->Data;
  return FingerCombinations.emplace_back(wanted);
}

void MultitouchHandler::OnPointerDown(PointerEvent& event) {
  Fingers.push_back({event.Id, event});
  OnFingerAdded.Raise(int(Fingers.size()));
}

void MultitouchHandler::OnDrag(PointerEvent& event) {
  const auto finger = std::ranges::find(Fingers, event.Id, &Finger::ID);
  if (finger == Fingers.end()) return;
  finger->PreviousData = std::exchange(finger->Data, event);
  for (size_t i = 0; i < FingerCombinations.size(); ++i)  // by index, since a handler may add a combination
    if (const auto combination = FingerCombinations[i]; Contains(combination->IDs, event.Id)) combination->Move(event);
}

void MultitouchHandler::OnPointerUp(PointerEvent& event) {
  std::erase_if(Fingers, [&](const Finger& finger) { return finger.ID == event.Id; });
  OnFingerRemoved.Raise(int(Fingers.size()));
  const auto hasFinger = [&](const Ptr<FingerCombination>& one) { return Contains(one->IDs, event.Id); };
  for (const auto& combination : std::vector(FingerCombinations))
    if (hasFinger(combination)) combination->OnFinish.RaiseGuarded();
  std::erase_if(FingerCombinations, hasFinger);
}

void MultitouchHandler::HandOverToScroll(UiScroll& scroll) { HandOver(&scroll).Detach(); }

Task<> MultitouchHandler::HandOver(Ref<UiScroll> scroll) {
  co_await Wait::NextFrame(this);
  if (Fingers.size() != 1 || !scroll || !scroll->Running()) co_return;
  PointerEvent event = Fingers.front().Data;
  scroll->OnDragPotential(event);
  scroll->OnDragBegin(event);
}

void MultitouchHandler::PinchOver(UiScroll& scroll, Callback<void(const Gesture&)> step, Callback<void()> finished) {
  OnFingerAdded.Add(&scroll, [this, &scroll, step, finished](int count) {
    if (count != 2) return;
    const auto pinch = GetFingerCombination({0, 1});
    scroll.SetEnabled(false);
    pinch->OnChange.Add(&scroll, [step](const Gesture& gesture) { step(gesture); });
    pinch->OnFinish.Add(&scroll, [this, &scroll, finished] {
      scroll.SetEnabled(true);
      HandOverToScroll(scroll);
      finished();
    });
  });
}
