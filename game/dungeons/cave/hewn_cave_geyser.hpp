// A vent in the floor. After a warning it shoots up hot water, which hurts those on the vent and soaks all nearby.
#pragma once
#include <array>
#include <vector>

#include "engine/scene/component.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class AudioEffect;
class CharacterBase;
class Collider;
class DamageTrigger;
class GenericPlayerTrigger;
class ParticleSystem;
class Template;

namespace HewnCaveGeyserBurst {
inline constexpr double Warning = 1, Rearm = 4;  // seconds
inline constexpr float Radius = 2.5f;            // metres
inline constexpr float WetSeconds = 10;
}  // namespace HewnCaveGeyserBurst

class HewnCaveGeyser : public Component, public IDungeonBlockInitializable {
 public:
  Ref<GenericPlayerTrigger> Plate() const { return _plate; }
  Ref<DamageTrigger> Hit() const { return _hit; }

  void Fire() { Fire(false); }  // does nothing while it still erupts or rests

  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  void OnPlatePressed() { Fire(true); }
  void Fire(bool byPlayer);
  Task<> FireAsync(bool byPlayer);
  void Warn(bool byPlayer);
  void Burst();
  void Soak();

  Ref<GenericPlayerTrigger> _plate;
  Ref<Transform> _plateTop;
  Ref<DamageTrigger> _hit;
  Ref<SceneObject> _bubbles;
  Ptr<Template> _burst;
  Ref<ParticleSystem> _column;
  Ptr<AudioEffect> _clickSfx, _hissSfx, _burstSfx;
  LayerMask _soaks = Layers::All;

  std::array<Ref<Collider>, 32> _overlap;
  std::vector<Ref<CharacterBase>> _soaked;  // the characters that this burst has soaked
  Subscription _pressing;
  bool _busy = false;
};
