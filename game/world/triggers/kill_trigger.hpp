// A pit that nobody survives. It travels with the killing hit as a tag.
#pragma once
#include "engine/scene/component.hpp"
#include "game/player/hero/attacker_marks.hpp"

class SkipKillTrigger : public Component {};  // beside a Health that pits leave alone

// Outside dungeons the hero can't be revived out of it. Rare loot and things that he can carry come back to him.
class KillTrigger : public Component, public IDeadlyPit {
 public:
  static bool CountsAsBody(const Collider& collider, const SceneObject& healthOwner, bool dungeonMode);

  void OnEnabled() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  void Kill(Collider& other);
};
