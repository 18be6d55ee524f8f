// Components that keep a bar or a frame clear of notches and system bars. Their parent must cover the whole screen.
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

class SafeAreaSides : public Component {  // for the left and right edge
 public:
  void OnFrame() override;
};

// Shrinks a frame in the middle of the screen if notches or a narrow screen leave too little room for it.
class SafeAreaFit : public Component {
 public:
  void OnFrame() override;
};
