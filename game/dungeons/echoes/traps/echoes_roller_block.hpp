// A heavy block of marble that the hero pushes like a crate. Over an edge it tips, and crushes whoever is below.
//
//   if (stone->Overlaps(sled, 0.1f)) stone->Pin();          // something jams against it
//   co_await stone->ShoveAsync(to, 0.5);                     // something shoves it along
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"
#include "game/dungeons/logic/rooms/echoes/turned_box.hpp"

class AudioEffect;
class MovableCrateIntractable;

// The place where the block has fallen or was pinned is remembered until the run ends.
class EchoesRollerBlock : public Component, public IDungeonBlockInitializable, public IBakedPiece {
 public:
  bool IsLanded() const { return _isLanded; }  // it has fallen or was pinned, and nobody moves it by hand any more
  bool IsShoved() const { return _isShoved; }
  Event<EchoesRollerBlock&> Landed;  // it has just fallen

  TurnedBox Box() const;
  ::Bounds Bounds() const { return Box().Around(); }
  bool Overlaps(const TurnedBox& box, float margin) const { return Box().Overlaps(box, margin); }

  void Pin();  // fixes the block where it stands
  Task<> ShoveAsync(Vec3 to, double seconds);

  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Initialize(const PlacedDungeonBlock& placed) override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void Freeze();
  void Remember(const Pose& pose) const;
  Task<> TipAsync();
  void Crush(Vec3 direction);

  Guid _guid;
  Ref<MovableCrateIntractable> _crate;
  Ref<Transform> _lip;                // an edge; its z points out over the drop
  float _drop = 2.5f, _throw = 1.4f;  // metres down and ahead
  double _tipSeconds = 0.55;
  Vec3 _crushSize{2.6f, 2.4f, 2.6f};
  Ptr<AudioEffect> _impactSfx;
  EchoesCrush::Weight _weight{.EnemyDamage = 2000, .PlayerShare = 0.4f};

  Guid _key;
  bool _isFrozen = false, _isLanded = false, _isShoved = false;
};
