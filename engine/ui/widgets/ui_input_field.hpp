// A line of text that the player types.
#pragma once
#include <string>

#include "engine/core/event.hpp"
#include "engine/ui/widgets/ui_selectable.hpp"

class UiText;

enum class UiContent : uint8_t { Any, Name, WholeNumber, DecimalNumber, Password, Email };

class UiInputField : public UiSelectable, public IPointerClick, public ISubmit, public IDrag {
 public:
  const std::string& Text() const { return _text; }
  void SetText(std::string_view text) { Set(text, true); }
  void SetTextQuietly(std::string_view text) { Set(text, false); }
  Event<std::string_view> Changed, Submitted;
  Event<> Focused;

  bool IsFocused() const { return _isFocused; }
  void Focus(bool withKeyboard = true);  // on phones the keyboard may stay hidden this time
  void Unfocus();
  void MoveCaretToEnd();

  UiContent Content = UiContent::Any;
  int MostLetters = 0;  // 0: any number

  void Type(std::string_view text);  // at the caret, as far as the content allows it
  enum class Key : uint8_t { Left, Right, Home, End, Backspace, Delete, Submit, Cancel };
  void Press(Key key);

  void OnDisabled() override;
  void OnFrame() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnSubmit() override;
  void OnDeselect() override;
  void OnMove(MoveDirection direction) override;
  void Describe(Fields& f) override;

 private:
  void Set(std::string_view text, bool tell);
  void Show();
  std::string _text;
  size_t _caret = 0;
  bool _isFocused = false;
  Ref<UiText> _label, _placeholder;
  Ref<SceneObject> _caretMark;
};
