// Enemies who lie in wait for the hero: on perches above a passage, or in the cracks of its walls.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/echoes/windlass/echoes_drop.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

class AudioEffect;
class GenericPlayerTrigger;
class ParticleSystem;

// If the family of the block has such spots. He calls all of them when he comes into the trigger or hits one. Those on
// perches can be seen before.
class EchoesAmbushSpot : public Component, public IDungeonBlockInitializable {
 public:
  DungeonFamilySpotKind Kind() const { return _kind; }
  const std::vector<Ref<Transform>>& Points() const { return _points; }
  Ref<GenericPlayerTrigger> Trigger() const { return _trigger; }

  void Initialize(const PlacedDungeonBlock& placed) override;
  void Describe(Fields& f) override;

 private:
  struct Waiting {
    HeldEnemy Enemy;
    int Point;
  };
  void OnTriggered();
  void SpawnAll();
  void Spawn(int point);
  Ptr<DungeonEnemySetting> EnemyFor(int point, std::string_view spot) const;
  void Hold(SceneObject& enemy, int point);
  Task<> ReleaseAll();
  Vec3 LandingFor(const Transform& body, int point) const;

  Guid _guid;
  DungeonFamilySpotKind _kind = DungeonFamilySpotKind::Roost;
  EchoesEntrance _entrance = EchoesEntrance::DropFromPerch;
  std::vector<Ref<Transform>> _points, _out;  // one enemy each, and where it slides to
  Ref<GenericPlayerTrigger> _trigger;
  Ptr<DungeonEnemySetting> _content, _ranged;  // else one of the block's family. The last one may shoot, deeper down
  Ref<ParticleSystem> _dust;
  Ptr<AudioEffect> _sfx;

  Ref<DungeonBlock> _block;
  std::string _key;
  std::vector<Waiting> _waiting;
  bool _triggered = false;
};
