// A slab at the edge of a drop. It cracks under the hero, and soon after it falls, with him if he is still there.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"

class AudioEffect;
class GenericPlayerTrigger;
class NavObstacle;
class ParticleSystem;
class Transform;

// It stays fallen until the run ends.
class EchoesCrumblingLip : public Component, public IDungeonBlockInitializable, public IBakedPiece {
 public:
  static constexpr double Delay = 0.8, DropSeconds = 0.9;
  static constexpr float DropDepth = 14;

  void Initialize(const PlacedDungeonBlock& placed) override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Crumble();
  void OpenGap() const;

  Guid _guid;
  Ref<Transform> _slab;
  Ref<GenericPlayerTrigger> _step;
  Ref<NavObstacle> _gap;
  Ref<ParticleSystem> _dust;
  Ptr<AudioEffect> _crackSfx, _fallSfx;

  Guid _key;
  bool _isCrumbling = false;  // or has fallen
};
