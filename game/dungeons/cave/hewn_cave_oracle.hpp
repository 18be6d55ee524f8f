// An oracle, a smoking fire that answers once in a run: it reveals all rooms except secret ones on the hero's map.
#pragma once
#include <vector>

#include "engine/particles/particle_system.hpp"
#include "engine/render/light.hpp"
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/cave/hewn_cave_oracle_sight.hpp"
#include "game/dungeons/tablets/dungeon_tablet_reading.hpp"

class AudioEffect;

// Once it has answered, it repeats its words, and all other oracles of the stage are silent.
class HewnCaveOracle : public DungeonTabletReading,
                       public IInteractableNotifyDetected,
                       public IDungeonBlockInitializable {
 public:
  static bool IsConsulted();  // whether any oracle has answered in this run
  OracleLine Line() const;

  // Reveals the stage, and returns the blocks that are new on its map.
  static std::vector<Ref<DungeonBlock>> RevealStage();

  void Detected(PlayerInteractor&) override { _hasHearer = true; }
  void Lost(PlayerInteractor& hero) override;
  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  bool CanRead() const override { return !_speaking; }
  LocString ReadName() const override;
  LocString Title() const override { return {"Master", "Dungeon Oracle Title"}; }
  LocString Text() override;
  void Begin() override;

  Task<> ConsultAsync();
  void BlazeUp();
  void SinkToEmbers();
  void ShowOnMap(std::vector<Ref<DungeonBlock>> revealed);

  void SetFire(float scale) const;
  void SetVapour(float rate, Color colour) const;
  void TweenVapour(float rate, Color colour, double seconds);
  Tween TweenFlare(float intensity, double seconds);

  Ref<Transform> _fire;
  Ref<ParticleSystem> _vapour;
  Ref<Light> _flare;
  Ptr<AudioEffect> _flareSfx, _chimeSfx;
  float _smoulder = 0.25f, _blaze = 1.1f, _embers = 0.1f;      // scales of the fire: before, while and after it speaks
  float _vapourIdle = 7, _vapourSurge = 18, _vapourSpent = 1;  // particles a second, in the same order
  Color _vapourColour{0.55f, 0.62f, 0.6f, 0.07f}, _vapourGlow{1, 0.75f, 0.45f, 0.12f};
  float _flareIntensity = 6;
  float _speakAfter = 1.2f, _blazeSeconds = 3.5f;  // seconds after it is consulted

  Guid _block;  // empty if the oracle is in no block
  bool _speaking = false, _hasHearer = false;
};
