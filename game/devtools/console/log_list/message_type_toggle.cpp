/*
 * Ties a toggle to a set of log kinds: a change raises Toggled, upon which UILogsList gathers
 * Types for its filter, while AllTypes serves the count.
 */
#include "game/devtools/console/log_list/message_type_toggle.hpp"

#include "engine/text/ui_text.hpp"

REGISTER_TYPE(UIMessageTypeToggle);

void UIMessageTypeToggle::Describe(Fields& f) {
  f("toggle", _toggle, Fill::Self);
  f("icon", _icon);
  f("label", _label, Fill::Child);
  f("types", _types);
}

void UIMessageTypeToggle::OnCreated() {
  _toggle->Changed.Add(this, [this](bool) { Toggled.Raise(); });
}

std::span<const LogKind> UIMessageTypeToggle::Types() const {
  // The span points into _types, so it must not outlive this component.
  return _toggle->IsOn() ? std::span(_types) : std::span<const LogKind>();
}

void UIMessageTypeToggle::SetCount(int count) { _label->SetText(std::to_string(count)); }

void UIMessageTypeToggle::SetColor(Color color) {
  _label->SetTint(color);
  if (_icon) _icon->SetTint(color);
}
