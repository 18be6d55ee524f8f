// The place of fights in waves. Who dies in it is shown his score instead of a defeat.
#pragma once
#include "engine/scene/component.hpp"

class Arena : public Component {
 public:
  bool IsPlayerInside() const { return _isPlayerInside; }  // while it runs

 protected:
  bool _isPlayerInside = false;
};
