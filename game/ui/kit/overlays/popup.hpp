// A short message that appears, stays for a moment and disappears.
#pragma once
#include <optional>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiGroup;

// It runs on unscaled time, even while the game is paused. While its parent is faded out it waits, then starts again.
class Popup : public Component {
 public:
  // The task ends when the popup has disappeared. If another message replaces this one, it ends with the later one.
  Task<> Show(LocString message);
  void Hold(bool held);  // true hides the popup and frees its place; false starts it again
  void Finish();

  bool IsPlaying() const { return _finished.has_value(); }
  bool IsHeld() const { return _held; }
  UILocalizedLabel& Label() const { return *_label; }

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Seek(float time);

  Ref<UILocalizedLabel> _label;
  Ref<UiGroup> _group;
  float _appearSeconds = 0.25f, _staySeconds = 2.5f, _vanishSeconds = 0.4f;

  std::optional<CompletionSource<>> _finished;
  float _time = 0;
  bool _held = false;
};
