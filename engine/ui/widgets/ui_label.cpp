#include "engine/ui/widgets/ui_label.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/text/ui_text.hpp"

REGISTER_TYPE(UiLabel);

void UiLabel::Show(LocString text) {
  _text = std::move(text);
  Follow();
}

void UiLabel::Follow() {
  _subscription = _text.Subscribe(this, [this](std::string_view now) {
    auto label = Find<UiText>();
    if (!label) return;
    label->SetRightToLeft(Localisation::Text("RtlSettings", "is-rtl").value_or("no").starts_with("yes"));
    label->SetText(now);
  });
}
