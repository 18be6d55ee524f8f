// Enemies who lie in wait for the hero: on perches above a passage, or in the cracks of its walls.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/echoes/windlass/echoes_drop.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

class AudioEffect;
class GenericPlayerTrigger;
class ParticleSystem;

// The enemies are there only if the enemy group of the block uses such spots. They all come when the hero enters the
// trigger or one of them is hurt. Enemies on perches can be seen before that.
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
  std::vector<Ref<Transform>> _points, _out;  // one enemy per point, and where it slides to from a crack
  Ref<GenericPlayerTrigger> _trigger;
  // If `_content` is null, enemies of the block's group appear. Otherwise, on deeper floors, the last point gets
  // `_ranged`, who shoots.
  Ptr<DungeonEnemySetting> _content, _ranged;
  Ref<ParticleSystem> _dust;
  Ptr<AudioEffect> _sfx;

  Ref<DungeonBlock> _block;
  std::string _key;
  std::vector<Waiting> _waiting;
  bool _triggered = false;
};
