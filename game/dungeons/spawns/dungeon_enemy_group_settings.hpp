// A family of enemies that fills a dungeon's blocks: who may stand on which kind of slot, and how many of them.
#pragma once
#include "game/dungeons/logic/rooms/room_cast.hpp"
#include "game/dungeons/logic/slot_roles.hpp"
#include "game/dungeons/spawns/dungeon_enemy_setting.hpp"

// The spots of a block that only some families use.
enum class DungeonFamilySpotKind : uint8_t {
  None = 0,
  Nest = 1,
  Roost = 2,
  WaterSpawn = 4,
  Plinth = 8,
  TurtleNest = 16,
  ShelfAmbush = 32,
  Crack = 128,
};
constexpr DungeonFamilySpotKind operator|(DungeonFamilySpotKind a, DungeonFamilySpotKind b) {
  return DungeonFamilySpotKind(int(a) | int(b));
}
constexpr bool ShareAny(DungeonFamilySpotKind a, DungeonFamilySpotKind b) { return (int(a) & int(b)) != 0; }

class DungeonEnemyGroupSettings : public Asset {
 public:
  using Enemies = std::vector<Ptr<DungeonEnemySetting>>;

  Enemies MeleeEnemy, RangedEnemy, MageWand, MageStaff;
  int MeleeLimitPerRoom = 0;           // of MeleeEnemy on melee slots, counting RoomExtra too; below 1: no limit
  Enemies MeleeOverflow;               // picked from once the limit is reached. If empty, there is no limit
  Ptr<DungeonEnemySetting> RoomExtra;  // one more, beside a room's first melee enemy
  Ptr<DungeonEnemySetting> Commander, Riser;
  DungeonFamilySpotKind Spots = DungeonFamilySpotKind::None;
  int PackExtrasPerRoom = 0;  // companions; below 1: no limit

  int MeleePack() const { return std::max(1, _meleePack); }  // size of a pack, with its leader

  // Returns who stands on a slot, or null for nobody. `unit`, from 0 to 1, is the roll. `cast` counts the limited
  // enemies of the room.
  Ptr<DungeonEnemySetting> Pick(EnemySlotType slot, double unit, RoomCast* cast) const;
  bool SendsExtra(EnemySlotType slot, RoomCast& cast) const;  // whether RoomExtra comes too; `cast` counts it
  // Like Pick, but without limits.
  Ptr<DungeonEnemySetting> PickEnemy(EnemySlotType slot, double unit) const;
  // How many companions come with an enemy. The room's cast counts them.
  int PackExtrasFor(const Ptr<DungeonEnemySetting>& enemy, RoomCast* cast) const;
  bool IsLimited(const Ptr<DungeonEnemySetting>& enemy) const;

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  bool IsMelee(const Ptr<DungeonEnemySetting>& enemy) const;
  int _meleePack = 1;
};
