// Components that tell a gauge which of the hero's statuses it shows.
#pragma once
#include "engine/scene/component.hpp"

class ElementalDotBase;

class UIPlayerElementalHealthBaseProvider : public Component {
 public:
  virtual Ref<::ElementalDotBase> ElementalDotBase() const = 0;  // null if the hero can't have this status
};
