#include "game/dungeons/chests/dungeon_champion_arena.hpp"

#include "game/combat/health/health.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/endless/dungeon_endless.hpp"
#include "game/dungeons/logic/rooms/floor_gate.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/player/interaction/player_interactor.hpp"
#include "game/world/refusal.hpp"

REGISTER_TYPE(DungeonChampionArena);

void DungeonChampionArena::Initialize(const PlacedDungeonBlock& placed) {
  const auto stage = placed.Block ? placed.Block->DungeonLevelStage : nullptr;
  const bool isEndless = stage && DungeonEndless::IsEndless(stage);
  const int floor = stage && stage->Level ? stage->Level->Level : 1;

  _active.clear();
  for (const Champion& champion : _champions) {
    if (!champion.Spawner) continue;
    const bool isPresent = ChampionArena::IsActive(champion.FromFloor, floor, isEndless);
    champion.Spawner->Object().SetActive(isPresent);
    if (!isPresent) continue;
    _active.push_back(champion.Spawner);
    champion.Spawner->Spawned.Add(this, &DungeonChampionArena::OnChampionSpawned);
  }
  if (_chest) _chest->InteractionValidators().Add(this);
}

void DungeonChampionArena::OnChampionSpawned(SceneObject& champion) {
  if (const auto health = champion.Find<Health>())
    health->Death.Add(this, [this](const DamageTakenEventArgs&) { Updated.RaiseGuarded(); });
}

bool DungeonChampionArena::Defeated(Ref<AsyncObjectSpawner> champion) {
  if (!champion || champion->IsSpawnConsumed()) return true;
  const auto health = champion->SpawnedInstance ? champion->SpawnedInstance->Find<Health>() : nullptr;
  return health && !health->IsAlive();
}

GatesValidationState DungeonChampionArena::State() const {
  const bool isLocked = ChampionArena::IsLocked(_active | std::views::transform(&Defeated));
  return isLocked ? GatesValidationState::Locking : GatesValidationState::Unlocked;
}

Task<GatesValidationState> DungeonChampionArena::Validate(Ref<PlayerInteractor>) {
  const GatesValidationState state = State();
  if (state == GatesValidationState::Locking)
    Refuse(LocString("Master", "Defeat Nearby Enemies First"), Tf().Position());
  co_return state;
}

void DungeonChampionArena::Champion::Describe(Fields& f) {
  f("spawner", Spawner);
  f("fromFloor", FromFloor);
}

void DungeonChampionArena::Describe(Fields& f) {
  f("chest", _chest);
  f("champions", _champions);
}
