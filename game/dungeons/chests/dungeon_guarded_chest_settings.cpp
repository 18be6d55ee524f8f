#include "game/dungeons/chests/dungeon_guarded_chest_settings.hpp"

#include "engine/data/checker.hpp"

REGISTER_TYPE(DungeonGuardedChestSettings);

Ptr<Template> DungeonGuardedChestSettings::ChestFor(GuardedChestTier tier) const {
  switch (tier) {
    case GuardedChestTier::Wooden: return _woodenChest;
    case GuardedChestTier::Silver: return _silverChest;
    case GuardedChestTier::None: break;
  }
  return nullptr;
}

EnemySlotType DungeonGuardedChestSettings::SlotFor(double unit) const {
  const float total = _meleeWeight + _rangedWeight + _mageWeight;
  const double at = total * unit;
  if (total <= 0 || at < _meleeWeight) return EnemySlotType::Melee;
  return at < _meleeWeight + _rangedWeight ? EnemySlotType::Ranged : EnemySlotType::Wand;
}

void DungeonGuardedChestSettings::Describe(Fields& f) {
  f("woodenChest", _woodenChest);
  f("silverChest", _silverChest);
  f("woodenChance", WoodenChance);
  f("silverChance", SilverChance);
  f("minGuards", MinGuards);
  f("maxGuards", MaxGuards);
  f("guardRadius", GuardRadius);
  f("meleeWeight", _meleeWeight);
  f("rangedWeight", _rangedWeight);
  f("mageWeight", _mageWeight);
  f("enemyGroup", EnemyGroup);
}

void DungeonGuardedChestSettings::Validate(Checker& check) const {
  check.Expect(_woodenChest || WoodenChance <= 0, "has no wooden chest");
  check.Expect(_silverChest || SilverChance <= 0, "has no silver chest");
}
