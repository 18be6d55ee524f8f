// Makes a living statue stand still while the hero looks at it. Statues get it from spawners with the override
// "echoes-gaze".
#pragma once
#include "engine/scene/scene_object.hpp"

class AI;

class EchoesGaze : public Component {
 public:
  static constexpr std::string_view OverrideKey = "echoes-gaze";

  bool IsFrozen() const { return _isFrozen; }

  void OnFirstFrame() override;

 private:
  Task<> Watch();
  bool IsWatched() const;
  bool CanStop() const;  // false during a blow, which the statue finishes first
  void SetFrozen(bool frozen);

  Ref<AI> _ai;
  bool _isFrozen = false;
};
