// Heavy blocks that are let down on a rope, one after the other, and slide away over whoever is in their way. A stone
// that the hero pushes below the rope jams the slipway until the run ends; a block that slides against a stone breaks.
#pragma once
#include <optional>

#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"
#include "game/dungeons/echoes/quarry/echoes_slipway_stones.hpp"
#include "game/dungeons/logic/split_mix64.hpp"

class AudioEffect;
class ParticleSystem;
class Template;

class EchoesSlipway : public Component, public IDungeonBlockInitializable, public IBakedPiece {
 public:
  bool IsJammed() const { return _jam.has_value(); }

  void Initialize(const PlacedDungeonBlock& placed) override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void OnEnabled() override;
  void OnDisabled() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  class Rumble;

  Task<> SendBlocks(CancelToken enabled);
  Task<bool> LetDown(Transform& block, CancelToken enabled);  // returns false if the block has jammed
  void TouchDown(Transform& block) const;
  void Jam(Transform& block, const Pose& where);
  void ShowJammed(Transform& block) const;
  Task<> Slide(Transform& sliding, CancelToken enabled);
  void BreakOn(EchoesRollerBlock& stone, const Transform& block) const;

  TurnedBox BoxAt(const Pose& block) const;
  std::vector<Vec3> Path() const;
  void Crush(const Transform& block, const AnimationTags& tags, EchoesCrush::LastHits* spared) const;
  void HangOnHook(const Transform& block) const;
  void HideAll() const;

  Guid _guid;
  std::vector<Ref<Transform>> _path, _blocks;  // the blocks are used in turn; their origins are at the bottom
  Vec3 _blockSize{2, 1.3f, 2}, _hitSize{2.2f, 1.8f, 2.2f};
  Ref<Transform> _landing, _hook;  // a block begins to slide along the landing's z axis
  float _lowerHeight = 10, _lowerSeconds = 2, _ropeUpSeconds = 1.2f, _settleSeconds = 0.3f;
  float _creepDistance = 0.35f, _slideSeconds = 2.4f, _shoveSeconds = 0.35f;
  Ref<ParticleSystem> _warningDust;
  Ptr<AudioEffect> _rumbleSfx, _startSfx, _lowerSfx, _slideSfx, _shatterSfx;
  Vec2 _slidePitch{0.85f, 1.25f};  // at the start of a slide, and at its end
  float _creepVolume = 0.35f, _creepPitch = 0.6f;
  Ptr<Template> _debris;
  EchoesCrush::Weight _weight{.EnemyDamage = 2000, .PlayerShare = 0.25f};

  Guid _key;
  EchoesSlipwayStones _stones;
  SplitMix64 _pauses{0};
  std::optional<Pose> _jam;  // where the jammed block hangs
  size_t _next = 0;
  CancelSource _loop;
};
