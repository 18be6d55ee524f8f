// Fades what the list of interactions reaches up to, as it does on the low screens of phones.
#pragma once
#include "engine/scene/component.hpp"

class UiGroup;

class YieldsToInteractions : public Component {
 public:
  void OnLateFrame() override;
  void Describe(Fields& f) override { f("group", _group, Fill::Self); }

 private:
  Ref<UiGroup> _group;
};
