#include "game/dungeons/traps/dungeon_cave_in.hpp"

#include "game/audio/sound_manager.hpp"
#include "game/dungeons/chests/dungeon_loot_chest.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/traps/dungeon_roof_fall.hpp"

REGISTER_TYPE(DungeonCaveIn);

void DungeonCaveIn::Initialize(const PlacedDungeonBlock&) {
  _started = false;
  _chests = DungeonHooks::ChestOpened.Subscribe(this, &DungeonCaveIn::OnChestOpened);
}

void DungeonCaveIn::OnChestOpened(DungeonLootChest& chest, Guid) {
  if (chest.Object().InScene() == Object().InScene()) Begin();
}

void DungeonCaveIn::Begin() {
  if (std::exchange(_started, true)) return;
  _chests = nullptr;
  RunAsync().Detach();
}

Task<> DungeonCaveIn::RunAsync() {
  SoundManager::PlaySfx(Tf().Position(), _rumbleSfx);
  co_await Wait::Seconds(_delay, this);
  const auto falls = _falls;
  for (auto fall : falls) {
    if (!fall || fall->IsFallen()) continue;
    fall->Fall();
    co_await Wait::Seconds(_interval, this);
  }
}

void DungeonCaveIn::Describe(Fields& f) {
  f("falls", _falls, Fill::Child);
  f("delay", _delay);
  f("interval", _interval);
  f("rumbleSfx", _rumbleSfx);
}
