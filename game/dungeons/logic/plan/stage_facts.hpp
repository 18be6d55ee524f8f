// How much of everything a stage contains. Its objectives are picked by these numbers.
#pragma once
#include <array>

#include "engine/core/guid.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"
#include "game/dungeons/logic/stage_key.hpp"

// The numbers that objectives can depend on. Content refers to them by their names.
enum class StageFact {
  None,
  Blocks,
  DeadEnds,
  Slots,
  MaxSlotsInOneBlock,
  LootChests,
  TrappedCoffins,
  PickupBlocks,
  ShrineSlots,
  InscriptionSlots,
  Urns,
  Turrets,
  TrapDevicesNearEnemies,
  TrapPlates,
  TrapPlatesOnPath,
  DamagingTrapsOnPath,
  Vault,
  VaultGuards,
  SecretRoom,
  ParSeconds,
};

struct StageFacts {
  using ElementCounts = std::array<int, 8>;  // by DungeonElement

  StageKey Stage;
  std::string EndChallenge = "None";
  Guid ExitBlockGuid;
  int LowestPointMm = 0;
  int Blocks = 0;    // rooms to visit: neither the exit nor secret ones
  int DeadEnds = 0;  // including vaults and resurrection rooms
  int Slots = 0;     // enemy slots that are kept; some may get no enemy
  int MaxSlotsInOneBlock = 0;
  int LootChests = 0;  // without those of secret rooms
  int TrappedCoffins = 0;
  int PickupBlocks = 0;  // where a relic can lie
  int ShrineSlots = 0, InscriptionSlots = 0;
  int Urns = 0;
  int Turrets = 0;
  int TrapDevicesNearEnemies = 0;                  // that can hurt them
  int TrapPlates = 0, TrapPlatesOnPath = 0;        // outside the end block
  int DamagingTrapsOnPath = 0;                     // outside the end block
  int Vault = 0, VaultGuards = 0, SecretRoom = 0;  // vault guards are not predicted: always 0
  int ParSeconds = 0;
  ElementCounts RepeatableElementSources{}, OneShotElementSources{};

  int Get(StageFact fact) const;  // 0 for None
};
