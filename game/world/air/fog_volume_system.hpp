// Sets the scene's fog in every frame: a blend of the fog volumes around the FogVolumeEvaluator.
#pragma once
#include "game/world/air/fog_volume.hpp"

namespace FogVolumeSystem {
void Register(FogVolume& volume);
void Unregister(FogVolume& volume);

// SetDefault replaces the default fog of the settings until ClearDefault is called.
void SetDefault(Ref<FogVolumeData> data);
void ClearDefault();
Ref<FogVolumeData> DefaultFogData();

void UpdateFogVolumes();

// Calls `visit` for each volume that affects the point, with its share of the fog there. Returns the share that is left
// for the default fog. All shares add up to 1.
float EachShareAt(Vec3 point, FunctionRef<void(const FogVolume& volume, float share)> visit);
}  // namespace FogVolumeSystem
