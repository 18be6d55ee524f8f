// Tell a gauge which of the hero's statuses it shows.
#pragma once
#include "engine/scene/component.hpp"

class ElementalDotBase;

class UIPlayerElementalHealthBaseProvider : public Component {
 public:
  virtual Ref<::ElementalDotBase> ElementalDotBase() const = 0;  // none if he has no such status
};
