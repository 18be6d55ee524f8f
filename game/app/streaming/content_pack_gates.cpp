#include "game/app/streaming/content_pack_gates.hpp"

#include "game/app/streaming/world_streaming_trigger.hpp"
#include "game/content/content_packs.hpp"
#include "game/dungeons/settings/dungeon_level_settings.hpp"
#include "game/dungeons/settings/dungeon_level_stage_settings.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/services/facade.hpp"

Task<bool> ContentPackGates::StartAsync(Vec3 position) {
  co_await Facade::ContentPacks->InitializeAsync();
  for (auto trigger : WorldStreamingTrigger::AllTriggers()) {
    if (!trigger->Contains(position)) continue;
    for (auto& scene : trigger->Scenes())
      if (!Facade::ContentPacks->CanLoad(scene.Key())) co_return false;
  }
  co_return true;
}

Task<bool> ContentPackGates::EnsureReadyAsync(std::vector<std::string> keys) {
  co_await Facade::ContentPacks->InitializeAsync();
  co_return std::ranges::all_of(keys, [](const std::string& key) { return Facade::ContentPacks->CanLoad(key); });
}

std::vector<std::string> ContentPackGates::KeysOf(const Ref<DungeonSettings>& dungeon) {
  std::vector<std::string> keys;
  if (!dungeon) return keys;
  for (const auto& floor : dungeon->Levels)
    for (const auto& stage : floor->Stages)
      if (stage->GenerationSettings.IsSet()) keys.emplace_back(stage->GenerationSettings.Key());
  return keys;
}
