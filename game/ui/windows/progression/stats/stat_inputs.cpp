/*
 * Gives the stats panels access to the current character's saved stat points, and reports changes
 * of his equipment. The points are looked up in the storage on each call, and the sums are
 * computed afresh, so nothing is kept here.
 */
#include "game/ui/windows/progression/stats/stat_inputs.hpp"

#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

Stats& StatInputs::Points() { return Facade::Storage->CurrentCharacterStorage().Progress.Player.Stats; }

StatPoints& StatInputs::PointsOn(HeroAttribute attribute) {
  switch (attribute) {
    case HeroAttribute::Vitality: return Points().Vitality;
    case HeroAttribute::Endurance: return Points().Endurance;
    case HeroAttribute::Strength: return Points().Strength;
    case HeroAttribute::Dexterity: return Points().Dexterity;
    // Also catches values without a case, so a new attribute needs its own or it would share these
    // points.
    default: return Points().Intelligence;
  }
}

int StatInputs::PendingPoints() {
  int sum = 0;
  for (const StatPoints& attribute : Points().ShallowQuery<StatPoints>()) sum += attribute.TempPointsToAdd;
  return sum;
}

// Placing a point doesn't lower FreePoints: with 5 free and 3 pending, 2 are left to place.
int StatInputs::UnplacedPoints() { return Points().FreePoints - PendingPoints(); }

void StatInputs::FollowEquipment(Entity& owner, Callback<void()> changed) {
  auto tell = [changed](auto&&...) { changed(); };
  const Slots& saved = Facade::Storage->CurrentCharacterStorage().Inventory.Slots;
  for (IObservableProperty<>& value : saved.Query<IObservableProperty<>>()) value.ValueChanged.Add(&owner, tell);
  // Without a player, only the saved slots are followed.
  if (!Facade::Player) return;
  for (PlayerEquipmentSlot* slot : Facade::Player->Equipment().HeroSlots()) {
    slot->EquippedItemChanged.Add(&owner, tell);
    slot->ItemContentChanged.Add(&owner, tell);
  }
}
