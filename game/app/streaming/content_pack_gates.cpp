#include "game/app/streaming/content_pack_gates.hpp"

#include "game/app/streaming/world_streaming_trigger.hpp"
#include "game/content/content_packs.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/services/facade.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

static void AddKeys(std::vector<std::string>& keys, const std::vector<AssetReferenceScene>& scenes) {
  for (const auto& scene : scenes)
    if (scene.IsSet()) keys.emplace_back(scene.Key());
}

Task<bool> ContentPackGates::EnsureReadyAsync(Keys keys, ContentPackPlace place) {
  co_await Facade::ContentPacks->InitializeAsync();
  for (const std::string& pack : MissingPacks(*Facade::ContentPacks, keys))
    if (!co_await Facade::ContentPacks->EnsureReadyAsync(pack, place)) co_return false;
  co_return true;
}

Task<bool> ContentPackGates::DungeonAsync(Ref<DungeonSettings> dungeon) {
  return EnsureReadyAsync(KeysOf(dungeon), ContentPackPlace::Door);
}

Task<bool> ContentPackGates::TeleportAsync(Vec3 destination) {
  return EnsureReadyAsync(TeleportKeys(destination), ContentPackPlace::Teleport);
}

// The scene in which a fountain stands is known only once the packs are initialized.
Task<bool> ContentPackGates::TeleportToFountainAsync(Guid fountain, Vec3 position) {
  co_await Facade::ContentPacks->InitializeAsync();
  co_return co_await EnsureReadyAsync(FountainKeys(fountain, position), ContentPackPlace::Teleport);
}

Task<bool> ContentPackGates::StartAsync(Guid fountain, Vec3 position) {
  co_await Facade::ContentPacks->InitializeAsync();
  co_return MissingPacks(*Facade::ContentPacks, FountainKeys(fountain, position)).empty();
}

ContentPackGates::Keys ContentPackGates::KeysOf(const Ref<DungeonSettings>& dungeon) {
  Keys keys;
  if (!dungeon) return keys;
  for (const auto& floor : dungeon->Levels)
    for (const auto& stage : floor->Stages)
      if (stage->GenerationSettings.IsSet()) keys.emplace_back(stage->GenerationSettings.Key());
  return keys;
}

ContentPackGates::Keys ContentPackGates::TeleportKeys(Vec3 destination) {
  Keys keys = ScenesOf(DebugTeleportPoint::At(destination));
  return keys.empty() ? ScenesAt(destination) : keys;
}

ContentPackGates::Keys ContentPackGates::FountainKeys(Guid fountain, Vec3 position) {
  if (const auto scene = Facade::ContentPacks->SceneOfFountain(fountain)) return {*scene};
  return ScenesAt(position);
}

ContentPackGates::Keys ContentPackGates::ScenesAt(Vec3 position) {
  Keys keys;
  for (auto trigger : WorldStreamingTrigger::AllTriggers())
    if (trigger && trigger->Contains(position)) AddKeys(keys, trigger->Scenes());
  return keys;
}

ContentPackGates::Keys ContentPackGates::ScenesOf(const Ref<DebugTeleportPoint>& point) {
  Keys keys;
  if (point) AddKeys(keys, point->Scenes());
  return keys;
}
