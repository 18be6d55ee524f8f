/*
 * Edits a line of text at a caret and shows it through a label, a placeholder and a caret mark. At
 * most one field has the focus; `current` holds it for all of them. Typed letters pass through
 * Allows and Filter into Replace, which changes the text, moves the caret, refreshes the view and
 * raises Changed. The caret is a byte offset into the UTF-8 text, and Before and After move it by
 * whole characters.
 */
#include "engine/ui/widgets/ui_input_field.hpp"

#include "engine/core/time.hpp"
#include "engine/core/utf8.hpp"
#include "engine/data/types.hpp"
#include "engine/input/input.hpp"
#include "engine/text/ui_text.hpp"
#include "engine/ui/ui_events.hpp"

REGISTER_TYPE(UiInputField);

namespace {
constexpr std::string_view Bullet = "•";
constexpr double BlinkTime = 1.1;
Ref<UiInputField> current;
}  // namespace

void UiInputField::Describe(Fields& f) {
  UiSelectable::Describe(f);
  f("text", _text);
  f("content", Content);
  f("mostLetters", MostLetters);
  f("label", _label);
  f("placeholder", _placeholder);
  f("caret", _caretMark);
}

UiInputField* UiInputField::Current() { return current.Get(); }

void UiInputField::Set(std::string_view text, bool tell) {
  if (text == _text) return;
  _text = text;
  _caret = _text.size();
  Show();
  if (tell) Changed.Raise(_text);
}

void UiInputField::Replace(size_t from, size_t to, std::string_view with) {
  if (from == to && with.empty()) return;
  _text.replace(from, to - from, with);
  _caret = from + with.size();
  Show();
  Changed.Raise(_text);
}

void UiInputField::Focus(bool withKeyboard) {
  if (IsFocused() || !Interactable()) return;
  // Has to come before SetTyping, because the other field's Unfocus turns typing off.
  if (current) current->Unfocus();
  current = this;
  Input::SetTyping(withKeyboard ? Input::Typing::On : Input::Typing::OnWithoutKeyboard);
  if (auto* events = UiEvents::Current()) events->Select(&Object());
  _caret = _text.size();
  Show();
  Focused.Raise();
}

void UiInputField::Unfocus() {
  if (!IsFocused()) return;
  current = nullptr;
  Input::SetTyping(Input::Typing::Off);
  Show();
  Unfocused.Raise();
}

size_t UiInputField::Before(size_t byte) const {
  // Steps back over UTF-8 continuation bytes: from behind a two-byte "é" at the start it goes from
  // 2 to 0. At 0 it stays there.
  while (byte > 0 && (uint8_t(_text[--byte]) & 0xC0) == 0x80) {}
  return byte;
}
size_t UiInputField::After(size_t byte) const {
  if (byte < _text.size()) Utf8::Next(_text, byte);
  return byte;
}

bool UiInputField::Allows(char32_t character) const {
  if (character < ' ' || character == 0x7F) return false;
  // A limit of 0 or less means no limit.
  if (MostLetters > 0 && Utf8::Count(_text) >= size_t(MostLetters)) return false;
  const bool isNumber = Content == FieldContent::WholeNumber || Content == FieldContent::Number;
  if (!isNumber || (character >= '0' && character <= '9')) return true;
  // A minus is accepted only at the very front, and only once.
  if (character == '-') return _caret == 0 && !_text.starts_with('-');
  return character == '.' && Content == FieldContent::Number && !_text.contains('.');
}

void UiInputField::Type(std::string_view text) {
  for (size_t at = 0; at < text.size();) {
    const size_t from = at;
    const char32_t letter = Utf8::Next(text, at);
    // Goes letter by letter, so each check sees the letters before it: "1.2.3" typed into an empty
    // Number field without a filter becomes "1.23". Changed is raised for each letter accepted.
    if (Allows(letter) && (!Filter || Filter(letter))) Replace(_caret, _caret, text.substr(from, at - from));
  }
}

void UiInputField::Press(FieldKey key) {
  switch (key) {
    case FieldKey::Left: _caret = Before(_caret); break;
    case FieldKey::Right: _caret = After(_caret); break;
    case FieldKey::Home: _caret = 0; break;
    case FieldKey::End: _caret = _text.size(); break;
    // At the start of the text the range is empty, and Replace does nothing; the same goes for
    // Delete at the end.
    case FieldKey::Backspace: Replace(Before(_caret), _caret, {}); return;
    case FieldKey::Delete: Replace(_caret, After(_caret), {}); return;
    case FieldKey::Submit: Submitted.Raise(_text); return;
    case FieldKey::Cancel: Unfocus(); return;
  }
  Show();
}

size_t UiInputField::ShownByte(size_t byte) const {
  if (Content != FieldContent::Password) return byte;
  // Each letter is shown as a bullet of three bytes, so the caret behind "né", at byte 3, is at
  // byte 6 of the shown text.
  return Utf8::Count(std::string_view(_text).substr(0, byte)) * Bullet.size();
}

void UiInputField::Show() {
  // Restarting the blink keeps the caret visible right after a key or an edit.
  _blinkStart = Time::Now(Clock::Unscaled);
  if (_placeholder) _placeholder->SetEnabled(_text.empty());
  if (!_label) return;
  std::string shown = _text;
  if (Content == FieldContent::Password) {
    shown.clear();
    for (size_t i = Utf8::Count(_text); i--;) shown += Bullet;
  }
  _label->SetText(shown);
  if (!_caretMark) return;
  _caretMark->Object().SetActive(IsFocused());
  if (IsFocused()) KeepCaretInSight();
}

// Scrolls the text so that the caret is visible, if the text is too long for the field. If it fits, all of it is shown.
// OnLateFrame repeats this, since the field may get its width only after its text.
void UiInputField::KeepCaretInSight() {
  UiRect& area = _label->Area();
  const Vec2 foot = _label->CaretAt(ShownByte(_caret));
  _caretMark->SetAnchoredPosition(foot);
  const auto* room = As<UiRect>(area.Parent());
  if (!room) return;
  // `toRoom` turns the label's own x into one counted from the left edge of its parent. Two units
  // stay free at the right for the caret.
  const float toRoom = area.OffsetMin().X - area.LocalRect().Min.X, last = room->Length(Axis::X) - 2;
  const float caret = foot.X + toRoom, end = _label->CaretAt(ShownByte(_text.size())).X + toRoom;
  // If `last` is 98 and the caret is at 130, the text moves by -32. If later the text ends at 80
  // with the caret there, it moves back by 18 to fill the free space. The cap at 0 below keeps a
  // short text at its start.
  const float shift = caret < 0 ? -caret : caret > last ? last - caret : std::max(last - end, 0.f);
  area.SetAnchoredPosition({std::min(area.AnchoredPosition().X + shift, 0.f), area.AnchoredPosition().Y});
}

void UiInputField::OnEnabled() {
  UiSelectable::OnEnabled();
  if (_label) _label->SetTags(false);
  // The text may have become shorter than the caret's old offset.
  _caret = std::min(_caret, _text.size());
  Show();
}

void UiInputField::OnDisabled() {
  Unfocus();
  UiSelectable::OnDisabled();
}

void UiInputField::OnLateFrame() {
  if (!IsFocused() || !_caretMark) return;
  const double time = std::fmod(Time::Now(Clock::Unscaled) - _blinkStart, BlinkTime);
  // Shown for the first half of each blink and hidden for the second.
  _caretMark->Object().SetActive(time < BlinkTime / 2);
  KeepCaretInSight();
}

void UiInputField::OnPointerClick(PointerEvent& event) {
  if (event.Button != PointerButton::Left) return;
  Focus();
  auto point = _label ? _label->Area().ScreenToLocal(event.Position, event.PressCamera.Get()) : std::nullopt;
  // Focus does nothing if the field isn't interactable, and then the caret stays too.
  if (!point || !IsFocused()) return;
  const size_t byte = _label->ByteAt(*point);
  // ByteAt counts bytes of the shown text, which are bullets for a password. So this walks over
  // the real letters until their shown offset reaches that byte.
  _caret = 0;
  while (_caret < _text.size() && ShownByte(_caret) < byte) _caret = After(_caret);
  Show();
}

void UiInputField::OnSubmit() { Focus(); }

void UiInputField::OnDeselect() {
  UiSelectable::OnDeselect();
  Unfocus();
}
