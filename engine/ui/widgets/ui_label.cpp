#include "engine/ui/widgets/ui_label.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/text/ui_text.hpp"

REGISTER_TYPE(UiLabel);

static TextAlign Mirrored(TextAlign align) {
  return align == TextAlign::Left ? TextAlign::Right : align == TextAlign::Right ? TextAlign::Left : align;
}

void UiLabel::Show(LocString text) {
  _text = std::move(text);
  Follow();
}

void UiLabel::Follow() {
  _subscription = _text.Subscribe(this, [this](std::string_view now) {
    auto label = Find<UiText>();
    if (!label) return;
    const bool rightToLeft = Localisation::Text("RtlSettings", "is-rtl").value_or("no").starts_with("yes");
    if (_mirrors && std::exchange(_isMirrored, rightToLeft) != rightToLeft) label->SetAlign(Mirrored(label->Align()));
    label->SetRightToLeft(rightToLeft);
    label->SetText(now);
  });
}
