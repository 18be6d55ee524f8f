/*
 * The first interaction with a chest that isn't emptied yet wakes the hoard, once. Wake spawns up
 * to three guardians one after the other, and each, when it has spawned, comes down to the landing
 * with its own index. Initialize only keeps the block and the key, and leaves the search for the
 * chest to WatchChest, which waits for the room.
 */
#include "game/dungeons/echoes/quarry/echoes_hoard.hpp"

#include "engine/particles/particle_system.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/dungeons/chests/dungeon_chest_spawner.hpp"
#include "game/dungeons/echoes/windlass/echoes_drop.hpp"
#include "game/dungeons/run/current_stage.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/enemies/framework/ai.hpp"

REGISTER_TYPE(EchoesHoard);

void EchoesHoard::Initialize(const PlacedDungeonBlock& placed) {
  _block = placed.Block;
  _key = placed.IdOf(_guid).ToString();
  WatchChest().Detach();
}

Task<> EchoesHoard::WatchChest() {
  co_await RoomAwakes(*this);
  if (const auto chest = _chest->Chest(); chest && !_chest->IsEmptied())
    chest->Interacted.Add(this, &EchoesHoard::Wake);
}

Task<> EchoesHoard::Wake() {
  constexpr double Stagger = 0.3;
  // `_woken` is set before the first wait, so touching the chest again between two spawns adds no
  // guardians.
  if (!_block || std::exchange(_woken, true)) co_return;
  if (_dust) _dust->Play();
  SoundManager::PlaySfx(Tf().Position(), _sfx);
  // The shortest list decides: with 3 points and 2 landings, two guardians come, the second 0.3
  // seconds after the first.
  const int count = std::min({int(_points.size()), int(_landings.size()), Guardians});
  for (int i = 0; i < count; ++i) {
    if (i > 0) co_await Wait::Seconds(Stagger, this);
    Spawn(i);
  }
}

void EchoesHoard::Spawn(int index) {
  const Ref<Transform> point = _points[size_t(index)];
  if (!point) return;
  // The index in the key keeps the guardians' records apart. From floor 7 on, index 0 is the
  // leader, or a harpy if no leader is set.
  const auto spawner = BlockSpawn::Ready(*point, _block,
                                         {.Name = fmt::format("[Hoard {}]", index),
                                          .Key = fmt::format("{}:guardian:{}", _key, index),
                                          .Enemy = _leader && IsLeader(CurrentStage::Floor(), index) ? _leader : _harpy,
                                          .Place = BlockSpawn::At(point)},
                                         BlockSpawn::Death::Remembered);
  if (!spawner) return;
  // Subscribed before the spawn starts, so that Drop can't miss it.
  spawner->Spawned.Add(this, [this, index](SceneObject& guardian) { Drop(guardian, index); });
  spawner->SpawnAsync();
}

void EchoesHoard::Drop(SceneObject& guardian, int index) const {
  const auto enemy = guardian.Find<AI>();
  if (!enemy) return;
  const Ref<Transform> landing = _landings[size_t(index)];
  // Without a landing, the guardian comes down where it spawned.
  EchoesDrop::ComeOut(HeldEnemy(*enemy, "echoes-hoard"), landing ? landing->Position() : enemy->Tf().Position(),
                      EchoesEntrance::DropFromPerch, {.Height = 1.5f, .Seconds = 0.7})
      .Detach();
}

void EchoesHoard::Describe(Fields& f) {
  f("guid", _guid, Fill::Required);
  f("chest", _chest, Fill::Required);
  f("points", _points);
  f("landings", _landings);
  f("harpy", _harpy);
  f("leader", _leader);
  f("dust", _dust);
  f("sfx", _sfx);
}
