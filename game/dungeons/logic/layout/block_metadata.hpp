// What the dungeon logic knows about an authored block. It is baked once for each template, and then only read, even by
// workers. Layouts and plans point to it, so it must outlive them.
#pragma once
#include <string>
#include <vector>

#include "game/dungeons/logic/layout/layout_geometry.hpp"
#include "game/dungeons/logic/slot_roles.hpp"

// What a block is for. A layout grows from the first five; the others are special rooms that take a dead end's place.
enum class BlockRole { Start, WalkThrough, DeadEnd, End, Exit, Vault, Secret, Resurrection };

// How the hero passes from one stage to the next.
enum class StagePassage { Door, Hoist };

enum class ChestKind { Coffin, Placed, Vault, Secret, Guarded };
enum class DestructibleKind { Urn, Crate, Barrel, Mechanism };
enum class MapDoorKind { PreExit, Boss };
enum class DungeonElement { None, Fire, Cold, Lightning, Air, Earth, Poison, Water };

enum class TrapKind {
  Other,
  SpearSpikes,
  PitGate,
  SwingBlade,
  WallPit,
  TrappedCoffin,
  PressurePlateHatch,
  StatueTrap,
  DefendLaser,
  KillPit,
  Turret,
  HarpyPlate,
  CraneDrop,
  Slipway,
  SwingingLoad,
  RollerBlock,
  Stalactite,
  Geyser = 20,
  Gust = 30,
  CrumblingLip,
  TurningBoom = 40,
  RollingDrum,
  ScaffoldCollapse,
};

// One of the rolls that may remove an object: it stays only if all links of its keep chain are kept.
struct KeepLink {
  std::string Guid;
  double Probability = 0;
  void Describe(Fields& f);
};

struct SpawnerSlotMeta {
  std::string Guid;
  EnemySlotType SlotType = EnemySlotType::Melee;
  bool FixedGroup = false;
  std::vector<KeepLink> KeepChain;
  Int3 LocalPosition;
  void Describe(Fields& f);
};

struct RandomPrefabOptionMeta {
  std::string Name;
  bool IsLootChest = false;
  double TrapProbability = 0;
  std::vector<DungeonElement> ExplosionElements;
  int Urns = 0;
  void Describe(Fields& f);
};

struct RandomPrefabSlotMeta {
  std::string Guid;
  std::vector<KeepLink> KeepChain;
  double Probability = 1;  // that the slot spawns anything
  std::vector<RandomPrefabOptionMeta> Options;
  void Describe(Fields& f);
};

struct ChestMeta {
  std::string Guid;
  ChestKind Kind = ChestKind::Coffin;
  std::vector<KeepLink> KeepChain;
  bool HasGuardian = false, HasLocks = false;
  double WoodenChance = 0, SilverChance = 0;
  Int3 LocalPosition, PickupPosition;
  void Describe(Fields& f);
};

struct TrapMeta {
  std::string Guid;
  TrapKind Kind = TrapKind::Other;
  std::string RandomizerGuid;  // of the randomizer that switches the trap on or off; empty if it has none
  double RandomizerProbability = 1;
  double HarpyChance = 0;
  std::vector<KeepLink> KeepChain;
  DungeonElement Element = DungeonElement::None;
  std::vector<DungeonElement> Elements;  // the elements that it may get
  bool Damages = true, Repeatable = false, HitsEnemies = false;
  int PlateCount = 0;
  bool IsEndChallenge = false;
  void Describe(Fields& f);
};

struct DestructibleMeta {
  DestructibleKind Kind = DestructibleKind::Urn;
  std::vector<KeepLink> KeepChain;
  void Describe(Fields& f);
};

struct MapDoorMeta {
  MapDoorKind Kind = MapDoorKind::PreExit;
  Int3 Position;
  void Describe(Fields& f);
};

struct ObjectiveSlotMeta {
  std::string Guid;
  std::vector<KeepLink> KeepChain;
  Int3 LocalPosition;
  void Describe(Fields& f);
};

struct BlockMetadata {
  int MetadataVersion = 5;
  std::string PrefabGuid, SceneGuid, SceneHash;
  std::string Name;  // copies of a room are recognised by it
  std::string Family;
  BlockRole Role = BlockRole::Start;
  StagePassage Passage = StagePassage::Door;
  bool IsCap = false;  // a cap closes an opening, and isn't a room
  bool BeastDen = false;
  std::string EndChallenge = "None";  // the name of the trial in front of the exit
  int ChallengeBudgetSeconds = 0;     // the trial's part of the par time
  bool HasBlockScene = false;         // if false, plans ignore its enemies, traps and objective slots
  int NullInitializables = 0;
  bool HasNavMesh = false;
  int KillVolumes = 0;
  bool HasExitDoor = false;
  Int3 ExitDoorPosition;
  std::vector<MapDoorMeta> Doors;
  std::vector<LayoutConnector> Connectors;  // identified by their index in this list
  std::vector<LayoutBox> Boxes;             // solid
  std::vector<LayoutBox> SpacerBoxes;       // kept clear of other blocks' solid boxes
  std::vector<float> ConnectorDistances;    // walking metres between each pair of connectors, as a matrix
  std::vector<SpawnerSlotMeta> Spawners;
  std::vector<RandomPrefabSlotMeta> RandomPrefabs;
  std::vector<ChestMeta> Chests;
  std::vector<TrapMeta> Traps;
  std::vector<DestructibleMeta> Destructibles;
  std::vector<ObjectiveSlotMeta> PickupSlots, ShrineSlots, InscriptionSlots;

  // In walking metres; 0 if unknown.
  float DistanceBetween(int connectorA, int connectorB) const;

  void Describe(Fields& f);  // as stored in files
};
