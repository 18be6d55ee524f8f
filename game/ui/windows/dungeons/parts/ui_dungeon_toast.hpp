// A short message, such as why something is locked. A new message replaces the last one.
#pragma once
#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"

class UILocalizedLabel;
class UiGroup;

class UIDungeonToast : public Component {
 public:
  void Show(const LocString& message);

  void OnCreated() override;
  void OnDestroyed() override { _sequence.Kill(); }
  void Describe(Fields& f) override;

 private:
  Ref<UiGroup> _group;
  Ref<UILocalizedLabel> _label;
  float _hold = 2;  // seconds
  Tween _sequence;
};
