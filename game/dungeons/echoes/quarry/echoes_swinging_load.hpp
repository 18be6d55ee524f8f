// A heavy load that swings to and fro on an arm, for ever, through whoever is in its way.
#pragma once
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_trap_rules.hpp"

class AudioEffect;

class EchoesSwingingLoad : public Component, public IBakedPiece {
 public:
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void OnCreated() override;
  void OnEnabled() override { _time = 0; }
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  Ref<Transform> _arm, _load;  // the arm turns about its own x
  Vec3 _hitSize{1.7f, 1.7f, 1.7f};
  float _amplitude = 55;  // degrees to either side
  float _period = EchoesTrapRules::SwingPeriod;
  float _rehitSeconds = 1.2f;  // before it can hit the same victim again
  Ptr<AudioEffect> _creakSfx;
  EchoesCrush::Weight _weight{.EnemyDamage = 2000, .PlayerShare = 0.3f};

  Quat _rest;
  float _time = 0;
  EchoesCrush::LastHits _struck;
};
