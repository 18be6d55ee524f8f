// Spots that only the blocks of some enemy families use: nests, roosts, cracks in the floor.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/run/i_dungeon_end_trial.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

// The block's family only decides whether the spot is used. The spot's own enemy, Content(), stands at each point.
class DungeonFamilySpot : public Component, public IDungeonBlockInitializable, public IDungeonEndTrial {
 public:
  static bool IsActiveFor(Ref<DungeonEnemyGroupSettings> family, DungeonFamilySpotKind kind);

  DungeonFamilySpotKind Kind() const { return _kind; }
  const Ptr<DungeonEnemySetting>& Content() const { return _content; }
  const std::vector<Ref<Transform>>& Points() const { return _points; }

  void Initialize(const PlacedDungeonBlock& placed) override;
  void StartSolved() override { _startSolved = true; }
  void Describe(Fields& f) override;

 private:
  DungeonFamilySpotKind _kind = DungeonFamilySpotKind::Nest;
  Ptr<DungeonEnemySetting> _content;
  Guid _guid;
  std::vector<Ref<Transform>> _points;
  bool _startSolved = false;
};
