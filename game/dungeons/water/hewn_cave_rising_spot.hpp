// Where enemies come out of the water, if the block's enemy family uses such spots.
#pragma once
#include "game/dungeons/blocks/dungeon_block_initializable.hpp"
#include "game/dungeons/run/i_dungeon_end_trial.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

class GenericPlayerTrigger;
class Template;

// One enemy rises at each point when the hero comes into the trigger or, without a trigger, opens a chest of the room.
// From a manual spot enemies rise only when RiseNow is called.
class HewnCaveRisingSpot : public Component, public IDungeonBlockInitializable, public IDungeonEndTrial {
 public:
  DungeonFamilySpotKind Kind() const { return _kind; }
  const Ptr<DungeonEnemySetting>& Content() const { return _content; }
  const std::vector<Ref<Transform>>& Points() const { return _points; }

  void RiseNow(int count);  // may be called again, and then continues with the next points

  void Initialize(const PlacedDungeonBlock& placed) override;
  void StartSolved() override { _startSolved = true; }
  void Describe(Fields& f) override;

 private:
  void Wake();
  Task<> Rise(int count, int firstPoint, int firstIndex);
  void Spawn(int index, Transform& point);

  DungeonFamilySpotKind _kind = DungeonFamilySpotKind::WaterSpawn;
  Ptr<DungeonEnemySetting> _content;
  Guid _guid;
  std::vector<Ref<Transform>> _points;
  Ref<GenericPlayerTrigger> _wake;
  Ptr<Template> _splash;
  bool _manual = false;

  Ref<DungeonBlock> _block;  // null unless the spot is used
  std::string _key;
  Subscription _waking;
  bool _woken = false, _startSolved = false;
  int _calls = 0;
};
