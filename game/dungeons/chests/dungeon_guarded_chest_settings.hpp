// The chance that there is a guarded chest on a spot, the kinds of chests, and their guards.
#pragma once
#include "game/dungeons/logic/rooms/guarded_chests.hpp"
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

class DungeonGuardedChestSettings : public Asset {
 public:
  float WoodenChance = 0.3f, SilverChance = 0.1f;
  int MinGuards = 3, MaxGuards = 5;
  float GuardRadius = 3;                      // metres from the chest
  Ptr<DungeonEnemyGroupSettings> EnemyGroup;  // the group of the guards; by default that of the block

  GuardedChestOdds Odds() const { return {.Wooden = WoodenChance, .Silver = SilverChance}; }
  Ptr<Template> ChestFor(GuardedChestTier tier) const;
  EnemySlotType SlotFor(double unit) const;  // chooses the kind of guard by a random number from 0 to 1

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  Ptr<Template> _woodenChest, _silverChest;
  float _meleeWeight = 2, _rangedWeight = 1, _mageWeight = 1;
};
