// Shows the text of its object letter by letter.
#pragma once
#include <optional>

#include "engine/scene/component.hpp"

class UiText;

class TextFader : public Component {
 public:
  // Takes about `length` seconds of the game's time, but shows at most one letter per frame. If cancelled, shows all.
  Task<> RevealText(float length, CancelToken token = {});
  void FadeOut();  // shows the whole text at once; cancel RevealText first, or it hides letters again

  void OnCreated() override;

 private:
  void Show(UiText& label);

  CancelSource _multipleCallSource;
  std::optional<int> _tick;  // set while the text is being revealed
};
