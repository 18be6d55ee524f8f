// Assets of which each dungeon has one of a kind: its rewards, its objectives, its floors' modifiers, its endless run.
#pragma once
#include "engine/assets/assets.hpp"

class DungeonSettings;

template <class T>
concept IDungeonScopedAsset = std::derived_from<T, Asset> && requires(const T& asset) {
  { asset.Dungeon } -> std::convertible_to<Ref<const DungeonSettings>>;
};

namespace DungeonScopedAssets {
inline constexpr std::string_view Label = "dungeons";

// None if there is none; what hinders the load is logged. Such assets stay in memory, so callers share one load.
template <IDungeonScopedAsset T> Task<Ptr<T>> LoadAsync(Ref<const DungeonSettings> dungeon) {
  if (!dungeon) co_return nullptr;
  try {
    for (const Ptr<T>& asset : co_await Assets::LoadAll<T>(Label).Wait())
      if (asset && asset->Dungeon == dungeon) co_return asset;
  } catch (const std::exception& error) { Log::Exception(error); }
  co_return nullptr;
}
}  // namespace DungeonScopedAssets
