// What happens while a dungeon stage is played. Times are seconds of the game's clock, of which only differences count;
// ElapsedSeconds counts from the start of the run. An empty GUID means none.
#pragma once
#include <cstdint>
#include <string>

#include "engine/core/guid.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"
#include "game/dungeons/logic/stage_key.hpp"

enum class KillerClass { Other, Player, Trap };
enum class DamageSourceClass { Other, Enemy, Trap };
enum class EnemyOrigin { Other, ChestGuard, Ambush };
enum class SlotResolveReason { Killed, OutOfBounds, SpawnFailed, Cleansed };
enum class RunEndReason { Completed, Failed, LeftEarly, Abandoned };

struct RunStarted {
  StageKey Stage;
  double Time = 0;
  float PlayerMaxHp = 0;  // 0 if there is no hero
};

struct EnemyKilled {
  double Time = 0;
  Guid SlotGuid;   // of the spawner that the enemy came from, planned or not
  Guid BlockGuid;  // where it died
  KillerClass Killer = KillerClass::Other;
  DungeonElement Element = DungeonElement::None;  // of the killing damage
  int StatusElementsMask = 0;                     // a bit for each elemental status that the enemy had when it died
  bool ByEndChallenge = false;
  float X = 0, Y = 0, Z = 0;
  EnemyOrigin Origin = EnemyOrigin::Other;

  bool HadStatus(DungeonElement element) const { return uint32_t(StatusElementsMask) >> (uint32_t(element) & 31) & 1; }
};

struct PlayerDamaged {
  double Time = 0;
  float HpLost = 0, HpAfter = 0, MaxHp = 0;
  DamageSourceClass Source = DamageSourceClass::Other;
  bool IsDot = false;  // damage over time
  bool WasBlocked = false;
  bool ByEndChallenge = false;
  bool Died = false;
};

struct PotionUsed {
  double Time = 0;
};

struct PlayerBlocked {
  double Time = 0;
};

struct TrapTriggered {
  double Time = 0;
  Guid TrapGuid, BlockGuid;
  TrapKind Kind = TrapKind::Other;
  bool ByPlayer = false;
  bool IsEndChallenge = false;
};

// Raised the first time in a run that the player enters a block, even for the start block.
struct BlockEntered {
  double Time = 0;
  Guid BlockGuid;
};

struct ChestOpened {
  double Time = 0;
  Guid ChestGuid, BlockGuid;
  ChestKind Kind = ChestKind::Coffin;
};

struct PickupCollected {
  double Time = 0;
  Guid PickupGuid;
  std::string Kind;  // "relic" for a relic
};

// The enemy of a slot counts as done, though no `EnemyKilled` counted for it.
struct SlotResolved {
  double Time = 0;
  Guid SlotGuid;
  SlotResolveReason Reason = SlotResolveReason::Killed;
};

// Raised once a second during a run.
struct StageTimer {
  double Time = 0, ElapsedSeconds = 0;
};

// Raised when the player enters the exit block, and when the game declares the stage cleared.
struct ClearReached {
  double Time = 0, ElapsedSeconds = 0;
};

struct RunEnded {
  double Time = 0, ElapsedSeconds = 0;
  RunEndReason Reason = RunEndReason::Completed;
};

struct DestructibleBroken {
  double Time = 0;
  Guid DestructibleGuid, BlockGuid;
  DestructibleKind Kind = DestructibleKind::Urn;
};

// A brazier or an obelisk of an objective is lit.
struct ShrineActivated {
  double Time = 0;
  Guid ShrineGuid, BlockGuid;
};

struct InscriptionRead {
  double Time = 0;
  Guid InscriptionGuid, BlockGuid;
  int LoreLine = 0;
};
