#include "game/ui/windows/progression/stats/ui_stat.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_events.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/kit/windows/window_base.hpp"
#include "game/ui/kit/windows/window_focus.hpp"
#include "game/ui/windows/progression/stats/stat_inputs.hpp"

REGISTER_TYPE(UIStat);

void UIStat::Describe(Fields& f) {
  f("minus", _minus);
  f("plus", _plus);
  f("value", _value);
  f("label", _name, Fill::Required);
  f("nameStr", _nameStr);
}

void UIStat::Initialize(Ref<StatPoints> stat, ValueSetter valueSetter, int addPerPoint) {
  _bindings.clear();
  _stat = stat;
  _valueSetter = std::move(valueSetter);
  _addPerPoint = addPerPoint;
  _name->Subscribe(_nameStr);
  if (_value) _value->SetText(ValueText());
  for (auto button : {_minus, _plus}) {
    if (button) button->Object().SetActive(bool(stat));
    Hide(button);
  }
  if (stat) Bind();
}

void UIStat::Bind() {
  auto refresh = [this](auto&&...) { Scheduler::Schedule(this, &UIStat::ShowButtons); };
  Stats& points = StatInputs::Points();
  _bindings.push_back(points.FreePoints.ValueChanged.Subscribe(this, refresh));
  for (StatPoints& attribute : points.ShallowQuery<StatPoints>())
    _bindings.push_back(attribute.TempPointsToAdd.ValueChanged.Subscribe(this, refresh));
  if (_minus) _bindings.push_back(_minus->Clicked.Subscribe(this, &UIStat::TakePointBack));
  if (_plus) _bindings.push_back(_plus->Clicked.Subscribe(this, &UIStat::PlacePoint));
  refresh();
}

// The buttons hide a frame late, so a second press may come when there is nothing left to move.
void UIStat::PlacePoint() {
  if (StatInputs::UnplacedPoints() > 0) _stat->TempPointsToAdd += 1;
}

void UIStat::TakePointBack() {
  if (_stat->TempPointsToAdd > 0) _stat->TempPointsToAdd -= 1;
}

// If the button that has the focus is hidden, the focus moves to the other button of its row. One press too many on a
// gamepad then only undoes the last one.
void UIStat::ShowButtons() {
  const UiEvents* events = UiEvents::Current();
  const SceneObject* focused = events ? events->Selected() : nullptr;
  SetShown(_plus, _stat && StatInputs::UnplacedPoints() > 0);
  SetShown(_minus, _stat && _stat->TempPointsToAdd > 0);
  UpdateAddField();
  for (auto [gone, other] : {std::pair(_plus, _minus), std::pair(_minus, _plus)}) {
    if (!gone || !other || &gone->Object() != focused || gone->Interactable() || !other->Interactable()) continue;
    WindowFocus::Offer(&other->Object());
  }
}

void UIStat::UpdateAddField() {
  if (!_value) return;
  const int pending = _stat ? _stat->TempPointsToAdd.Value() : 0;
  _value->SetText(pending < 1 ? ValueText() : fmt::format("{}<alpha=#88>(+{})", ValueText(), pending * _addPerPoint));
}

void UIStat::SetShown(Ref<UiButton> button, bool shown) {
  if (!button) return;
  UiGroup& group = button->Object().FindOrAdd<UiGroup>();
  group.SetAlpha(shown ? 1 : 0);
  group.SetBlocksHits(shown);
  group.SetInteractable(shown);  // otherwise it could still be pressed while it has the focus
}
