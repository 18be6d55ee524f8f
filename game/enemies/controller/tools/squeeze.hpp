// The ground is measured for bodies of a man's size, so a giant may be caught where his way leads between two things or
// below a rock. There he makes himself as small as that, until he has room again.
#pragma once
#include "engine/physics/character_controller.hpp"
#include "game/enemies/framework/update_timer.hpp"

class Squeeze {
 public:
  void Step(CharacterController& body, std::optional<Vec3> goal);  // in every frame; to where it walks, if it does

 private:
  struct Size {
    float Radius, Height, Foot;
    static Size Of(const CharacterController& body);
    void PutOn(CharacterController& body) const;
    bool FitsAt(const Transform& place) const;
  };

  UpdateTimer _timer;
  bool _isWalking = false;
  Vec3 _last;
  std::optional<Size> _own;  // while it is small
};
