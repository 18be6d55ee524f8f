// A line of text that the player types.
#pragma once
#include <string>

#include "engine/core/event.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

class UiText;

enum class FieldContent : uint8_t { Any, WholeNumber, Number, Password };
enum class FieldKey : uint8_t { Left, Right, Home, End, Backspace, Delete, Submit, Cancel };

class UiInputField : public UiSelectable, public IPointerClick, public ISubmit {
 public:
  const std::string& Text() const { return _text; }
  void SetText(std::string_view text) { Set(text, true); }  // the caret goes to its end
  void SetTextQuietly(std::string_view text) { Set(text, false); }
  Event<const std::string&> Changed, Submitted;
  Event<> Focused, Unfocused;  // when it begins and stops receiving typed text

  static UiInputField* Current();  // the field that receives typed text, or null
  bool IsFocused() const { return Current() == this; }
  void Focus(bool withKeyboard = true);  // if false, a phone's keyboard stays hidden this time
  void Unfocus();

  FieldContent Content = FieldContent::Any;
  int MostLetters = 0;                        // 0: as many as one likes
  bool (*Filter)(char32_t letter) = nullptr;  // if set, returns whether a letter can be typed; Content applies too

  // Where the keyboard's input goes; tests may call them as well.
  void Type(std::string_view text);  // skips characters that aren't allowed
  void Press(FieldKey key);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void OnPointerClick(PointerEvent& event) override;
  void OnSubmit() override;
  void OnDeselect() override;
  void Describe(Fields& f) override;

 private:
  void Set(std::string_view text, bool tell);
  void Replace(size_t from, size_t to, std::string_view with);
  size_t Before(size_t byte) const;
  size_t After(size_t byte) const;
  size_t ShownByte(size_t byte) const;
  bool Allows(char32_t character) const;
  void Show();
  void KeepCaretInSight();

  std::string _text;
  size_t _caret = 0;
  double _blinkStart = 0;
  Ref<UiText> _label, _placeholder;
  Ref<UiRect> _caretMark;
};
