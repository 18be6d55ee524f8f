// A plate that calls down one of the elements when the hero steps on it, once in a run. Its sign shows which element.
#pragma once
#include <vector>

#include "engine/core/guid.hpp"
#include "engine/scene/scene_object.hpp"
#include "engine/tween/tween.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/blocks/scene/baked_piece.hpp"

class AudioEffect;
class DamageTrigger;
class DungeonTrapSpearSpikesRandomizer;
class GenericPlayerTrigger;
class Renderer;

class DungeonHarpyPlate : public Component, public IDungeonBlockInitializable, public IBakedPiece {
 public:
  bool IsFired() const { return _fired; }
  Ref<DungeonTrapSpearSpikesRandomizer> Spot() const { return _spot; }
  DungeonElement Element() const { return _look ? _look->Element : DungeonElement::None; }

  void Initialize(const PlacedDungeonBlock& block) override;
  void Fire();
  void AddTo(BlockMetadata& block, const BakedPlace& place) const override;
  void Describe(Fields& f) override;

 private:
  struct Look {
    DungeonElement Element = DungeonElement::None;
    Ref<Renderer> Sign;     // on the plate
    Ref<SceneObject> Cast;  // what is seen of the strike
    Ref<DamageTrigger> Area;
    Ptr<AudioEffect> Sfx;
    void Describe(Fields& f);
  };

  std::string RollKey() const;
  std::vector<DungeonElement> Elements() const;
  void Show(DungeonElement element);
  void DimSign(float amount) const;
  Task<> CallDown();

  Guid _guid;
  Ref<DungeonTrapSpearSpikesRandomizer> _spot;  // null unless spears share the place: its GUID names the rolls then
  Ref<GenericPlayerTrigger> _trigger;
  Ref<Transform> _slab;
  std::vector<Look> _looks;
  Ptr<AudioEffect> _pressSfx;
  float _delay = 1, _duration = 6;  // seconds

  const Look* _look = nullptr;  // the one of _looks that is shown
  Guid _stateGuid;
  bool _fired = false;
};
