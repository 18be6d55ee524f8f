// A loaded scaffold that hangs by a rope. The hero pulls the rope, and the scaffold comes down on whoever stands below.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/echoes/echoes_crush.hpp"
#include "game/dungeons/logic/rooms/echoes/echoes_quarry_rules.hpp"

class AudioEffect;
class DungeonObjectiveSlot;
class EchoesRopePost;
class NavObstacle;
class ParticleSystem;

class EchoesScaffoldCollapse : public Component, public IDungeonBlockInitializable, public IBakedPiece {
 public:
  void Collapse();
  bool IsFallen() const { return _isFallen; }

  bool InCrush(Vec3 point) const;
  Vec3 LandingOf(Vec3 thing) const;  // beside the rubble, away from the hinge

  void Initialize(const PlacedDungeonBlock& placed) override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Fall();
  void Crush() const;
  Task<> ClearRubble();
  // The slots that the rubble covers. Fall and ClearRubble move them beside it, so that the player can find them.
  std::vector<Ref<DungeonObjectiveSlot>> BuriedSlots() const;
  void SetDeck(bool solid) const;
  void ShowFallen() const;

  Guid _guid;
  Ref<EchoesRopePost> _post;
  Ref<Transform> _pivot;  // its hinge
  Vec3 _tipEuler{0, 0, -55};
  float _dropHeight = 2.2f;
  float _crackSeconds = EchoesQuarryRules::ScaffoldCrackSeconds, _fallSeconds = 0.55f;
  Ref<SceneObject> _section, _rubble;  // shown before the fall, and after it
  std::vector<Ref<Collider>> _deckColliders;
  Ref<Transform> _crush;                     // its position, rotation and scale are the box where the scaffold lands
  std::vector<Ref<NavObstacle>> _obstacles;  // of the rubble
  Ref<ParticleSystem> _dust;
  Ptr<AudioEffect> _crackSfx, _fallSfx;
  EchoesCrush::Weight _weight{.EnemyDamage = 100000, .PlayerShare = 0.4f};

  Guid _key;
  bool _isFallen = false;
};
