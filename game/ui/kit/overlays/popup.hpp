// A short message that appears, stays a moment and goes.
#pragma once
#include <optional>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiGroup;

// It plays in unscaled time, so also over a paused game. While what it lies on is faded out it waits, and begins anew.
class Popup : public Component {
 public:
  // Ends when the popup has gone. Another message meanwhile takes its place, and both tasks end with that one.
  Task<> Show(LocString message);
  void Hold(bool held);  // takes it away, with its room; released, it begins anew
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
