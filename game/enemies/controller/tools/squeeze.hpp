// Paths are planned for bodies of a man's size, so a giant may get stuck where his path leads between two things or
// below a rock. There his collider shrinks to a man's size, until he has room again.
#pragma once
#include "engine/physics/character_controller.hpp"
#include "game/enemies/framework/update_timer.hpp"

class Squeeze {
 public:
  // Call it in every frame. `goal` is the next corner of the path to its target, or nullopt if it follows none.
  void Step(CharacterController& body, std::optional<Vec3> goal);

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
  std::optional<Size> _own;  // its full size, while it is shrunk
};
