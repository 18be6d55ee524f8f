// A piece of a ceiling that comes down once: dust and a crack, then a rock that strikes whoever stands below.
#pragma once
#include "engine/scene/scene_object.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"

class AudioEffect;
class DamageTrigger;

// Other components set it off, for example when a prop breaks or a chest is opened. The fallen piece lies there for the
// rest of the run.
class DungeonRoofFall : public Component, public IDungeonBlockInitializable, public IBakedPiece {
 public:
  bool IsFallen() const { return _fired; }
  float Warning() const { return _warning; }
  Ref<DamageTrigger> Hit() const { return _hit; }
  virtual ::TrapKind TrapKind() const;
  virtual bool HitsEnemies() const { return true; }

  void Fall() { FallAsync(false).Detach(); }
  void FallByPlayer() { FallAsync(true).Detach(); }
  Task<> FallAsync(bool byPlayer);

  void Initialize(const PlacedDungeonBlock& block) override;
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Describe(Fields& f) override;

 protected:
  virtual void OnFalling() {}

 private:
  Task<> DropRock();
  void Land();
  static void Show(Ref<SceneObject> object, bool shown);

  Guid _guid;
  Ref<Transform> _rock;
  Ref<DamageTrigger> _hit;
  Ref<SceneObject> _dust;
  Ref<SceneObject> _mound;  // what is left afterwards
  Ref<SceneObject> _hint;   // shows before the fall that it may come
  Ptr<Template> _impact;
  Ptr<AudioEffect> _crackSfx, _impactSfx;
  float _warning = 0.8f;  // seconds
  float _height = 6;      // metres that the rock falls
  float _fallTime = 0.35f, _hitSeconds = 0.25f;

  Guid _stateGuid;
  bool _fired = false;
};
