// A vent in the floor that hisses, and then breathes out a column of poison for a while. It hurts neither the undead
// nor living statues.
#pragma once
#include "engine/scene/component.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"

class AudioEffect;
class BoxCollider;
class DungeonTrapMarker;
class Health;
class ParticleSystem;

class EchoesBreath : public Component, public IDungeonBlockInitializable {
 public:
  bool IsUp() const { return _isUp; }     // the vapour is at full height, and hurts
  bool ExcludesRevive(Vec3 point) const;  // true near the vent, even if no vapour is up: nobody is revived there

  void Initialize(const PlacedDungeonBlock& placed) override;
  void OnEnabled() override;
  void OnDisabled() override { _zone = {}; }
  void Describe(Fields& f) override;

 private:
  Task<> BreatheOnAndOn(double rest);
  Task<> Poison();
  void Hurt() const;
  void Breathe(Health& health) const;
  Task<> Scale(float height);

  Ref<DungeonTrapMarker> _marker;
  Ref<BoxCollider> _area;
  Ref<Transform> _vapour;  // only its height changes
  std::vector<Ref<ParticleSystem>> _breathParticles;
  Ref<ParticleSystem> _ventPuff;
  Ptr<AudioEffect> _hissSfx, _breathSfx;

  Subscription _zone;
  bool _isRunning = false, _isUp = false;
};
