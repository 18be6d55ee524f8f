// Lets the text beside it appear letter by letter.
#pragma once
#include <optional>

#include "engine/scene/component.hpp"

class UiText;

class TextFader : public Component {
 public:
  // In about so many seconds of the game's time, and at most one letter a frame. Cancelled, it shows all at once.
  Task<> RevealText(float length, CancelToken token = {});
  void FadeOut();  // shows all

  void OnCreated() override;

 private:
  void Show(UiText& label);

  CancelSource _multipleCallSource;
  std::optional<int> _tick;  // while it reveals
};
