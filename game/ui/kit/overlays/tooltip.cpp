#include "game/ui/kit/overlays/tooltip.hpp"

#include "engine/data/types.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"
#include "game/ui/kit/animation/panel_animation.hpp"

REGISTER_TYPE(Tooltip);

void Tooltip::OnFirstFrame() {
  if (!_shown) Object().SetActive(false);
  if (_hideOnAnyPress) Input::AnyPress.Add(this, [this](InputDevice&, ControlId) { Hide(); });
}

void Tooltip::Show(LocString text) {
  if (text.IsSet()) _label->Subscribe(std::move(text));
  if (std::exchange(_shown, true)) return;
  Object().SetActive(true);
  UITweenExtensions::EnterAnimations(Object()).Detach();
}

void Tooltip::Hide() {
  if (std::exchange(_shown, false)) Leave().Detach();
}

Task<> Tooltip::Leave() {
  co_await UITweenExtensions::ExitAnimations(Object());
  if (Alive() && !Dying() && !_shown) Object().SetActive(false);
}
