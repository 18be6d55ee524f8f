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
  Event<> Focused, Unfocused;  // it takes what is typed, and no longer does

  static UiInputField* Current();  // the one that takes what is typed; none if there is none
  bool IsFocused() const { return Current() == this; }
  void Focus(bool withKeyboard = true);  // without, a phone's keyboard stays hidden this time
  void Unfocus();

  FieldContent Content = FieldContent::Any;
  int MostLetters = 0;                        // 0: as many as one likes
  bool (*Filter)(char32_t letter) = nullptr;  // of what is typed, besides what the kind of content allows

  // Where the keyboard's input goes; tests may call them as well.
  void Type(std::string_view text);  // as far as the content allows it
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
