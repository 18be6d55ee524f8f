// A wave that pushes bodies away from its middle: more slowly towards its edge, and not at all beyond it.
#pragma once
#include "engine/physics/character_controller.hpp"
#include "game/combat/character/character_base.hpp"

struct PushWave {
  float Distance = 7;  // metres
  float Seconds = 0.5f;

  // Pushes the body for one frame. A dead or rooted character stays where it is.
  void Push(CharacterController& body, Vec3 fromMiddle) const {
    const auto character = body.Find<CharacterBase>();
    if (!body.Enabled() || (character && (character->IsRooted() || !character->Health()->IsAlive()))) return;
    const float farness = Distance == 1 ? 0 : Clamp01((Length(fromMiddle) - 1) / (Distance - 1));
    body.Move(Normalized(fromMiddle) * (Distance / Seconds * (1 - farness) * float(Time::Delta())));
  }
};
