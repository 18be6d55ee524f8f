// The wraith: a ghost that fights like a zombie. Plain weapons hurt it only a little.
#pragma once
#include "game/combat/character/incoming_damage_scale.hpp"
#include "game/enemies/beasts/zombie/zombie_ai.hpp"
#include "game/enemies/ghosts/ghost.hpp"
#include "game/world/triggers/character_flow_force.hpp"

class WraithAi : public ZombieAi, public Ghost, public IIncomingDamageScale, public IUnmovedByFlow {
 public:
  WraithAi() : Ghost("Ineffective", PlainHits::Land) {}

  int Scale(const DamageValidationEventArgs& args) override;

  void OnCreated() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  void SetupPoisonedZombieIfNeeded() override {}
  void MakeGhostly(IEquipmentSlot& armour);

  std::vector<DamageResist> _damageScale;  // factors: all that match a hit's damage type are applied
};
