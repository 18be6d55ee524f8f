// A living statue that stands still while the hero looks at it. Spawners with the override "echoes-gaze" make such
// ones.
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
  bool CanStop() const;  // a blow that it has begun, it ends
  void SetFrozen(bool frozen);

  Ref<AI> _ai;
  bool _isFrozen = false;
};
