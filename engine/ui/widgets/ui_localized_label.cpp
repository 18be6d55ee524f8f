#include "engine/ui/widgets/ui_localized_label.hpp"

#include "engine/data/types.hpp"
#include "engine/localisation/loc_asset.hpp"
#include "engine/text/font.hpp"
#include "engine/text/right_to_left.hpp"
#include "engine/text/ui_text.hpp"

REGISTER_TYPE(UILocalizedLabel);

static TextAlign Mirrored(TextAlign align) {
  return align == TextAlign::Left ? TextAlign::Right : align == TextAlign::Right ? TextAlign::Left : align;
}

UILocalizedLabel::UILocalizedLabel() = default;
UILocalizedLabel::~UILocalizedLabel() = default;

void UILocalizedLabel::Describe(Fields& f) {
  f("key", _key);
  f("dontFlipAlignment", _dontFlipAlignment);
  f("ignoreRtl", _ignoreRtl);
  f("keyFromCode", _keyFromCode);
}

UiText& UILocalizedLabel::Label() const { return *Find<UiText>(); }
UiRect& UILocalizedLabel::RectTransform() const { return Label().Area(); }

void UILocalizedLabel::OnCreated() {
  Localisation::Changed.Add(this, &UILocalizedLabel::Reapply);
  Reapply();
  if (!_keyFromCode && !_subscription) Subscribe(_key);
}

void UILocalizedLabel::Subscribe(LocString key) {
  _subscription = nullptr;
  _key = std::move(key);
  _subscription = _key.Subscribe(this, &UILocalizedLabel::SetText);
}

void UILocalizedLabel::SetText(std::string_view text) {
  if (!_knowsLanguage) FollowLanguage();
  _text.assign(text);
  Render();
}

void UILocalizedLabel::Reapply() {
  const std::string& shown = Label().Text();
  if (!_farsi || shown != RightToLeft::ToFarsi(_text)) _text = shown;  // a widget may have written it directly
  FollowLanguage();
  Render();
}

void UILocalizedLabel::FollowLanguage() {
  _rtlEnabled = Localisation::RunsFromRight();
  _farsi = Localisation::Text("RtlSettings", "is-rtl").value_or("no").ends_with("yes");
  _knowsLanguage = true;
  UseFontOfLanguage();
}

// Sets the font of the language. If the first language has the same one, the label keeps its own font, such as the
// theme's for titles.
void UILocalizedLabel::UseFontOfLanguage() {
  const auto& locales = Localisation::Locales();
  const auto address = Localisation::Text("Fonts", "font");
  const bool hasOwn = address && address != Localisation::Text("Fonts", "font", *locales.front());
  if (Ptr<Font> font = hasOwn && Assets::Find(*address) ? Assets::Load<Font>(*address).Result() : nullptr) {
    if (!_ownFont) _ownFont = Label().UsedFont();
    Label().SetFont(font);
  } else if (_ownFont) {
    Label().SetFont(std::exchange(_ownFont, nullptr));
  }
}

void UILocalizedLabel::Render() {
  UiText& label = Label();
  // A text without letters that run from right to left is a number, or untranslated.
  const bool rightToLeft = _rtlEnabled && RightToLeft::HasLetters(_text);
  const bool mirrors = _rtlEnabled && !_ignoreRtl && !_dontFlipAlignment;
  if (std::exchange(_isMirrored, mirrors) != mirrors) label.SetAlign(Mirrored(label.Align()));
  label.SetRightToLeft(rightToLeft);
  if (rightToLeft && _farsi)
    label.SetText(RightToLeft::ToFarsi(_text));
  else
    label.SetText(_text);
}
