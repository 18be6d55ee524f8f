// Keep a bar or a frame clear of the notches and system bars of the screen. The parent covers the whole screen.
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

// For a frame in the middle of the screen: it shrinks where notches or a narrow screen leave less room than it takes.
class SafeAreaFit : public Component {
 public:
  void OnFrame() override;
};
