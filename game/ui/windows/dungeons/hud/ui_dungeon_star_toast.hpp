// Shows a message for each star that the hero wins, one after another.
#pragma once
#include <deque>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"
#include "engine/tween/tween.hpp"

class UILocalizedLabel;
class UiGroup;

class UIDungeonStarToast : public Component {
 public:
  void Show(const LocString& message);  // the objective's title; if it isn't set, only the star is shown

  void OnCreated() override;
  void OnDestroyed() override { _sequence.Kill(); }
  void Describe(Fields& f) override;

 private:
  void PlayNext();

  Ref<UiGroup> _group;
  Ref<UILocalizedLabel> _objective;
  float _hold = 2.2f;  // seconds
  std::deque<LocString> _queue;
  Tween _sequence;
};
