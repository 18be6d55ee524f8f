// A great drum of a column. The hero sets it rolling, by hand or by a blow, and it knocks down all who are on its
// track.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_quarry_rules.hpp"
#include "game/player/interaction/interactable.hpp"

class AudioEffect;
class NavObstacle;
class ParticleSystem;

class EchoesRollingDrum : public SingleInteractable, public IDungeonBlockInitializable, public IBakedPiece {
 public:
  bool IsRolled() const { return _rolled; }
  void Roll();  // does nothing after the first call in a run

  bool CanInteract() const override { return !_rolled; }
  LocString Name() const override { return {"Master", "Dungeon Drum Push"}; }
  void Interact(IInteraction&, PlayerInteractor&) override { Roll(); }

  void Initialize(const PlacedDungeonBlock& placed) override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  struct Track {
    Pose Start;
    Vec3 Along;
  };
  Task<> RollAlong();
  Task<> Creak();
  void RollTo(const Track& track, float distance);
  void Rest();
  void SetCover(bool on) const;

  Guid _guid;
  Ref<Transform> _drum, _end;
  Ref<Health> _hitbox;
  std::vector<Ref<Collider>> _cover;              // disabled while the drum rolls
  Ref<NavObstacle> _startObstacle, _endObstacle;  // where it stands before, and where it comes to rest
  float _radius = 0.85f, _speed = EchoesQuarryRules::DrumSpeed;
  float _creakSeconds = EchoesQuarryRules::DrumCreakSeconds;
  Vec3 _hitSize{2.5f, 2, 1.8f};  // the box whose front half hits, with z along the track
  Ref<ParticleSystem> _dust;
  Ptr<AudioEffect> _pushSfx, _rollSfx, _stopSfx;
  EchoesCrush::Weight _weight{.EnemyDamage = 2000, .PlayerShare = 0.35f};

  Guid _key;
  EchoesCrush::LastHits _struck;
  bool _rolled = false;
};
