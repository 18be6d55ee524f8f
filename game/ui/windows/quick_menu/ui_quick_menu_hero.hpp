// The card at the top of the quick menu: which hero this is, his level, and his experience towards the next one.
#pragma once
#include <string>

#include "engine/localisation/loc_string.hpp"
#include "engine/scene/component.hpp"

class UILocalizedLabel;
class UiRect;

class UIQuickMenuHero : public Component {
 public:
  void Refresh();

  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void Describe(Fields& f) override;

 private:
  Ref<UILocalizedLabel> _character, _level, _experience;
  Ref<UiRect> _experienceFill;  // its right anchor is the share that is filled

  LocInt _slot, _slots, _levelValue;
  std::string _experienceText;
};
