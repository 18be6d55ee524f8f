/*
 * Lets objective rules read a stage's numbers by a fact chosen in content. Element sources have no
 * fact here; the picker reads their arrays directly.
 */
#include "game/dungeons/logic/plan/stage_facts.hpp"

int StageFacts::Get(StageFact fact) const {
  // Without a default label, compilers can warn when a new fact has no case.
  switch (fact) {
    case StageFact::None: break;
    case StageFact::Blocks: return Blocks;
    case StageFact::DeadEnds: return DeadEnds;
    case StageFact::Slots: return Slots;
    case StageFact::MaxSlotsInOneBlock: return MaxSlotsInOneBlock;
    case StageFact::LootChests: return LootChests;
    case StageFact::TrappedCoffins: return TrappedCoffins;
    case StageFact::PickupBlocks: return PickupBlocks;
    case StageFact::ShrineSlots: return ShrineSlots;
    case StageFact::InscriptionSlots: return InscriptionSlots;
    case StageFact::Urns: return Urns;
    case StageFact::Turrets: return Turrets;
    case StageFact::TrapDevicesNearEnemies: return TrapDevicesNearEnemies;
    case StageFact::TrapPlates: return TrapPlates;
    case StageFact::TrapPlatesOnPath: return TrapPlatesOnPath;
    case StageFact::DamagingTrapsOnPath: return DamagingTrapsOnPath;
    case StageFact::Vault: return Vault;
    case StageFact::VaultGuards: return VaultGuards;
    case StageFact::SecretRoom: return SecretRoom;
    case StageFact::ParSeconds: return ParSeconds;
  }
  // Reached for None and for values outside the enum, so a rule without a fact compares with 0.
  return 0;
}
