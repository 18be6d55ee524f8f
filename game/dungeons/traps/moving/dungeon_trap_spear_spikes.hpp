// Spears that shoot out round a plate and strike whoever stands there, enemies as well as the hero.
#pragma once
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/traps/moving/dungeon_thrust_trap.hpp"

class MeleeAttacker;

class DungeonTrapSpearSpikes : public DungeonThrustTrap, public IBakedPiece {
 public:
  bool IsActive() const;  // if not, it has rusted, and looks so
  void SetActive(bool active);

  void OnFirstFrame() override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Describe(Fields& f) override;

 private:
  bool IsArmed() const override { return IsActive(); }
  void OnOut() override;

  LayerMask _layers;
  std::vector<Ref<MeleeAttacker>> _attackers;
  Ref<SceneObject> _active, _inactive;  // how it looks
};
