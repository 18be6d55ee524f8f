/*
 * Answers who of a family stands on a slot and who comes along. The family is plain data and keeps
 * no counts itself: limits are counted in the RoomCast that the caller passes, so asking changes
 * the cast and the same question can get another answer later in the room.
 */
#include "game/dungeons/spawns/dungeon_enemy_group_settings.hpp"

#include "engine/data/checker.hpp"

REGISTER_TYPE(DungeonEnemyGroupSettings);

Ptr<DungeonEnemySetting> DungeonEnemyGroupSettings::Pick(EnemySlotType slot, double unit, RoomCast* cast) const {
  // A limit without an overflow list is ignored, so a slot isn't left empty for want of a
  // substitute.
  const bool hasLimit = slot == EnemySlotType::Melee && MeleeLimitPerRoom > 0 && !MeleeOverflow.empty();
  // A missing cast counts as a full one: a limited melee slot then goes straight to the overflow.
  if (hasLimit && !(cast && cast->TryTakeLimited(MeleeLimitPerRoom))) return SlotRoles::PickFrom(MeleeOverflow, unit);
  return PickEnemy(slot, unit);
}

bool DungeonEnemyGroupSettings::SendsExtra(EnemySlotType slot, RoomCast& cast) const {
  return slot == EnemySlotType::Melee && RoomExtra && cast.TryTakeExtra(MeleeLimitPerRoom);
}

Ptr<DungeonEnemySetting> DungeonEnemyGroupSettings::PickEnemy(EnemySlotType slot, double unit) const {
  return SlotRoles::Pick(slot, MeleeEnemy, RangedEnemy, MageWand, MageStaff, unit);
}

int DungeonEnemyGroupSettings::PackExtrasFor(const Ptr<DungeonEnemySetting>& enemy, RoomCast* cast) const {
  // Only members of MeleeEnemy lead a pack. An enemy that stands in MeleeOverflow alone brings
  // nobody.
  if (_meleePack < 2 || !IsMelee(enemy)) return 0;
  // The leader is part of the pack, so a pack of 3 asks for 2 companions.
  const int wanted = _meleePack - 1;
  return cast ? cast->TakeCompanions(wanted, PackExtrasPerRoom) : wanted;
}

bool DungeonEnemyGroupSettings::IsLimited(const Ptr<DungeonEnemySetting>& enemy) const {
  return MeleeLimitPerRoom > 0 && IsMelee(enemy);
}

bool DungeonEnemyGroupSettings::IsMelee(const Ptr<DungeonEnemySetting>& enemy) const {
  return enemy && std::ranges::count(MeleeEnemy, enemy) > 0;
}

void DungeonEnemyGroupSettings::Describe(Fields& f) {
  f("mageStaff", MageStaff);
  f("mageWand", MageWand);
  f("rangedEnemy", RangedEnemy);
  f("meleeEnemy", MeleeEnemy);
  f("meleeLimitPerRoom", MeleeLimitPerRoom);
  f("meleeOverflow", MeleeOverflow);
  f("roomExtra", RoomExtra);
  f("commander", Commander);
  f("riser", Riser);
  f("spots", Spots);
  f("meleePack", _meleePack);
  f("packExtrasPerRoom", PackExtrasPerRoom);
}

void DungeonEnemyGroupSettings::Validate(Checker& check) const {
  check.Expect(!MeleeEnemy.empty() || !RangedEnemy.empty(), "has nobody who can stand on every kind of slot");
}
