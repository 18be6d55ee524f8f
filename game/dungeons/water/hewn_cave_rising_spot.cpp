/*
 * Makes enemies rise at a block's water points, either once when woken or in groups on request.
 * Initialize decides whether the spot is used, and unless it is manual, subscribes Wake to the
 * trigger or to the opening of chests. Wake and RiseNow both start Rise, which calls Spawn at
 * intervals, and Spawn passes each new enemy on to HewnCaveLeap::Ashore. StartSolved has to be
 * called before Initialize to keep the spot unused.
 */
#include "game/dungeons/water/hewn_cave_rising_spot.hpp"

#include "game/dungeons/chests/dungeon_loot_chest.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/spawns/block_spawn.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"
#include "game/dungeons/spawns/dungeon_family_spot.hpp"
#include "game/dungeons/water/hewn_cave_leap.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"

REGISTER_TYPE(HewnCaveRisingSpot);

static constexpr int FirstCalled = 1000;  // enemies from this index on were called by RiseNow

void HewnCaveRisingSpot::Initialize(const PlacedDungeonBlock& placed) {
  if (_startSolved || !placed.Block || !_content) return;
  if (!DungeonFamilySpot::IsActiveFor(placed.Block->EnemyGroup(), _kind)) return;
  if (!DungeonDeactivateProbability::KeptInBlock(Tf(), placed.BlockGuid)) return;

  _block = placed.Block;
  _key = placed.IdOf(_guid).ToString();
  // A manual spot needs _block and _key as well, since RiseNow does nothing while _block is null.
  if (_manual) return;
  if (_wake)
    _waking = _wake->Activator.Activated.Subscribe(this, &HewnCaveRisingSpot::Wake);
  else
    _waking = DungeonHooks::ChestOpened.Subscribe(this, [this](DungeonLootChest& chest, Guid) {
      if (chest.Object().InScene() == Object().InScene()) Wake();
    });
}

void HewnCaveRisingSpot::Wake() {
  if (std::exchange(_woken, true)) return;
  _waking = {};
  Rise(int(_points.size()), 0, 0).Detach();
}

void HewnCaveRisingSpot::RiseNow(int count) {
  constexpr int IndicesOfACall = 10;
  if (!_block || count <= 0 || _points.empty()) return;
  // With a count of 2, the first call takes points 0 and 1 with indices 1000 and 1001, and the
  // second starts at point 2 with index 1010. Indices of different calls stay distinct as long as
  // a count is at most 10.
  const int call = _calls++;
  Rise(count, call * count, FirstCalled + call * IndicesOfACall).Detach();
}

Task<> HewnCaveRisingSpot::Rise(int count, int firstPoint, int firstIndex) {
  constexpr double Stagger = 0.45;
  for (int i = 0; i < count; ++i) {
    co_await Wait::Seconds(i > 0 ? Stagger : 0, this);
    // Points wrap around: with three points, number 3 is point 0 again. An empty point still uses
    // up its index and its turn.
    if (const auto point = _points[size_t(firstPoint + i) % _points.size()]) Spawn(firstIndex + i, *point);
  }
}

void HewnCaveRisingSpot::Spawn(int index, Transform& point) {
  const Vec3 landing = point.Position();
  const auto origin = HewnCaveLeap::TryFindOrigin(landing);
  // A point with no deep water in reach yields no enemy.
  if (!origin) return;
  // For Wake the index is the number of the point, so it must stay below FirstCalled for the death
  // to be remembered.
  const bool livesHere = index < FirstCalled;  // the others were called by RiseNow
  const auto spawner = BlockSpawn::Ready(point, _block,
                                         {.Name = fmt::format("[{} rise {}]", EnumName(_kind), index),
                                          .Key = fmt::format("{}:spot:{}", _key, index),
                                          .Enemy = _content,
                                          .Place = BlockSpawn::At(&point)},
                                         livesHere ? BlockSpawn::Death::Remembered : BlockSpawn::Death::Forgotten);
  if (!spawner) return;
  spawner->InstantiateInAwake = true;  // it is under water before anybody sees it
  // Origin and landing are captured by value, because the enemy can appear after this method has
  // returned.
  spawner->Spawned.Add(this, [this, origin = *origin, landing](SceneObject& enemy) {
    if (const auto ai = enemy.Find<AI>())
      HewnCaveLeap::Ashore(*ai, "water-rise", {origin, landing, landing}, _splash).Detach();
  });
  // Comes last, so that the handler is in place before the enemy can appear.
  spawner->SpawnAsync();
}

void HewnCaveRisingSpot::Describe(Fields& f) {
  f("kind", _kind);
  f("content", _content);
  f("guid", _guid, Fill::Required);
  f("points", _points);
  f("wake", _wake);
  f("splash", _splash);
  f("manual", _manual);
}
