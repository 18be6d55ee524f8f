/*
 * Decides by rolls on guids whether a chest is trapped, and which harmful template comes out of
 * it. Initialize must run before the chest is opened, because it is what hooks into the chest's
 * drop check; an untrapped chest is left as it was. The hooked check starts TriggerTrap and
 * refuses the drop.
 */
#include "game/dungeons/chests/dungeon_loot_chest_trap.hpp"

#include "engine/scene/clone.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/hooks/dungeon_elements.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/quests/scripts/damage_trigger.hpp"

REGISTER_TYPE(DungeonLootChestTrap);

void DungeonLootChestTrap::Initialize(const PlacedDungeonBlock& placed) {
  // A block without an instance guid falls back on the chest's own. Joined with the block's guid,
  // it is the key of both rolls below.
  const Guid id = placed.InstanceGuid ? placed.InstanceGuid : _chest->Guid();
  const Guid scoped = DungeonRolls::ChestGuid(placed.BlockGuid, id.ToString());
  _isTrapped = DungeonRolls::CoffinTrapped(scoped, _probability);
  if (!_isTrapped) return;
  // Without damages the index stays -1, and the trap only plays its two sounds.
  if (!_damages.empty()) _chosenIndex = DungeonRolls::CoffinElement(scoped, int(_damages.size()));
  // The check has to answer at once, so the trap runs on detached.
  _chest->DropItemsValidation = {this, [this] {
                                   TriggerTrap().Detach();
                                   return false;
                                 }};
}

Task<> DungeonLootChestTrap::TriggerTrap() {
  constexpr double HissSeconds = 1, BurstSeconds = 0.25;
  SoundManager::PlaySfx(_damagePosition->Position(), _trapTriggeredSfx);
  co_await Wait::Seconds(HissSeconds, this);
  SoundManager::PlaySfx(_damagePosition->Position(), _trapActivatedSfx);
  co_await Wait::Seconds(BurstSeconds, this);
  // This comes 1.25 seconds after the trap was triggered: 1 for the hiss and 0.25 for the burst.
  if (_chosenIndex >= 0) Clone(_damages[size_t(_chosenIndex)]->Root(), Place::Under(*_damagePosition));
}

std::vector<DungeonElement> DungeonLootChestTrap::Elements() const {
  std::vector<DungeonElement> elements;
  for (const auto& damage : _damages) {
    const auto trigger = damage->Root().FindBelow<DamageTrigger>(true);
    const bool hurts = trigger && !trigger->Damage().empty();
    // None takes the place of a template that does no damage, so that the indices still match
    // those of _damages.
    elements.push_back(hurts ? DungeonElements::Of(trigger->Damage().front().Type) : DungeonElement::None);
  }
  return elements;
}

void DungeonLootChestTrap::Describe(Fields& f) {
  f("chest", _chest, Fill::Parent);
  f("probability", _probability);
  f("trapTriggeredSfx", _trapTriggeredSfx);
  f("trapActivatedSfx", _trapActivatedSfx);
  f("damagePosition", _damagePosition, Fill::Self);
  f("damages", _damages);
}
