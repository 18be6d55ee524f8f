/*
 * Shows one stat as a row that turns a click on its button into an event carrying the row itself.
 * Label, icon, texts and markers may be absent, and the code checks for them; the button and the
 * canvas group must exist. Value and state are written separately: a zero fades only the value
 * text, while dimming fades the whole row.
 */
#include "game/ui/windows/progression/stats/hero_stat_row.hpp"

#include "engine/data/types.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_group.hpp"
#include "engine/ui/ui_image.hpp"
#include "engine/ui/widgets/ui_button.hpp"
#include "engine/ui/widgets/ui_localized_label.hpp"

REGISTER_TYPE(HeroStatRow);

void TintKeepingAlpha(SceneObject& root, Color color) {
  for (auto graphic : root.FindAllBelow<UiGraphic>(true)) graphic->SetTint(color.WithAlpha(graphic->Tint().A));
}

void HeroStatRow::Describe(Fields& f) {
  f("stat", _stat);
  f("subStat", _subStat);
  f("button", _button, Fill::Self);
  f("canvasGroup", _canvasGroup, Fill::Self);
  f("label", _name);
  f("icon", _icon);
  f("value", _value);
  f("subValue", _subValue);
  f("highlight", _highlight);
  f("picked", _picked);
  f("dimmedAlpha", _dimmedAlpha);
  f("zeroValueAlpha", _zeroValueAlpha);
}

void HeroStatRow::OnCreated() {
  _button->Clicked.Add(this, [this] { Clicked.Raise(*this); });
  if (_highlight) TintKeepingAlpha(*_highlight, Color());
}

LocString HeroStatRow::Name() const { return _name ? _name->Key() : LocString(); }
Ptr<Sprite> HeroStatRow::Icon() const { return _icon ? _icon->Shown() : nullptr; }
Color HeroStatRow::Color() const { return _icon ? _icon->Tint() : ::Color::White; }
UiRect& HeroStatRow::Area() const { return _button->Area(); }

void HeroStatRow::SetValue(std::string_view value, std::string_view subValue, bool isZero) {
  if (_value) _value->SetText(value);
  if (_subValue) _subValue->SetText(subValue);
  SetValueAlpha(isZero ? _zeroValueAlpha : 1);
}

// A localised value counts as non-zero, so the alpha returns to 1 in case an earlier numeric zero
// had faded the text.
void HeroStatRow::SetValue(LocString value) {
  if (_value) _value->Subscribe(std::move(value));
  SetValueAlpha(1);
}

void HeroStatRow::SetValueAlpha(float alpha) {
  if (_value) _value->Label().SetTint(_value->Label().Tint().WithAlpha(alpha));
}

void HeroStatRow::SetState(bool highlighted, bool dimmed, bool picked) {
  if (_highlight) _highlight->SetActive(highlighted);
  if (_picked) _picked->SetActive(picked);
  // Picked and highlighted both beat dimmed: with the default, a dimmed row gets alpha 0.35, but 1
  // as soon as it is also picked.
  _canvasGroup->SetAlpha(dimmed && !picked && !highlighted ? _dimmedAlpha : 1);
}
