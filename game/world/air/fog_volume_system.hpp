// Gives the scene, in every frame, the fog of the place where the evaluator is.
#pragma once
#include "game/world/air/fog_volume.hpp"

namespace FogVolumeSystem {
void Register(FogVolume& volume);
void Unregister(FogVolume& volume);

// In place of the settings' default, until it is cleared.
void SetDefault(Ref<FogVolumeData> data);
void ClearDefault();
Ref<FogVolumeData> DefaultFogData();

void UpdateFogVolumes();

// Visits the volumes that count at a point with their shares, and returns the share that is left for the default.
// All shares add up to 1.
float EachShareAt(Vec3 point, FunctionRef<void(const FogVolume& volume, float share)> visit);
}  // namespace FogVolumeSystem
