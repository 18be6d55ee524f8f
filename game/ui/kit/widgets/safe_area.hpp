// Keep a bar clear of the notches and system bars of the screen. The parent covers the whole screen.
#pragma once
#include "engine/scene/component.hpp"

class SafeAreaBot : public Component {
 public:
  void OnFrame() override;
};

class SafeAreaTop : public Component {
 public:
  void OnFrame() override;
};

class SafeAreaSides : public Component {  // left and right
 public:
  void OnFrame() override;
};
