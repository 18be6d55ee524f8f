// A pit that kills characters who fall in. It is in the custom data of the killing hit.
#pragma once
#include "engine/scene/component.hpp"
#include "game/player/hero/attacker_marks.hpp"

class SkipKillTrigger : public Component {};  // on the object of a Health that pits don't harm

// Outside dungeons, a hero who falls in can't be revived on the spot, even if he was dead before. In dungeons he can.
// Rare loot, quest items and things that he can carry come back to him.
class KillTrigger : public Component, public IDeadlyPit {
 public:
  static bool CountsAsBody(const Collider& collider, const SceneObject& healthOwner, bool dungeonMode);

  void OnEnabled() override;
  void OnTriggerEnter(Collider& other) override;

 private:
  void Kill(Collider& other);
};
