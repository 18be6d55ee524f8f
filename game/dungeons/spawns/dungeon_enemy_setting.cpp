/*
 * Turns the data of one dungeon enemy into the template, size, position and overrides of a
 * spawner, which the caller then starts.
 */
#include "game/dungeons/spawns/dungeon_enemy_setting.hpp"

#include "engine/data/checker.hpp"
#include "game/dungeons/logic/rooms/room_cast.hpp"
#include "game/enemies/framework/equipment/equipment_preset.hpp"

REGISTER_TYPE(DungeonEnemySetting);

// Call it once for each placing of the spawner: the height is added to the current position, so a
// second call would lift it again. The setting's own overrides go in last, so that they win over
// the level, scaling and preset set before.
void DungeonEnemySetting::ApplyTo(AsyncObjectSpawner& spawner, int level, int presetIndex) const {
  spawner.Template = Prefab;
  ScaleSpawner(spawner.Tf());
  if (_spawnHeight > 0) spawner.Tf().SetPosition(spawner.Tf().Position() + Vec3::Up * _spawnHeight);

  spawner.Overrides.Set({.Name = "level", .Int = level});
  spawner.Overrides.Set({.Name = "dungeon-level-scaling", .Bool = true});
  // An index outside the list takes the nearest end: with 3 presets, 5 gives the last and -1 the
  // first.
  if (!Presets.empty())
    if (const auto& preset = Presets[size_t(std::clamp(presetIndex, 0, int(Presets.size()) - 1))])
      spawner.Overrides.Set({.Name = "preset", .Object = preset.Get()});
  for (const SpawnOverride& own : Overrides)
    if (!own.Name.empty()) spawner.Overrides.Set(own);
}

void DungeonEnemySetting::SetWorldScale(Transform& transform, Vec3 worldScale) {
  const Vec3 above = transform.Parent() ? transform.Parent()->Scale() : Vec3::One;
  transform.SetLocalScale({SpawnScale::LocalAxis(worldScale.X, above.X), SpawnScale::LocalAxis(worldScale.Y, above.Y),
                           SpawnScale::LocalAxis(worldScale.Z, above.Z)});
}

void DungeonEnemySetting::Describe(Fields& f) {
  f("prefab", Prefab);
  f("presets", Presets);
  f("overrides", Overrides);
  f("spawnHeight", _spawnHeight);
  f("rootScale", RootScale);
}

void DungeonEnemySetting::Validate(Checker& check) const { check.Expect(Prefab.IsSet(), "has no enemy"); }
