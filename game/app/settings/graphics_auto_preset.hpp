// Chooses the graphics preset of a device at its first start: for a phone by its chip and memory, for a desktop with a
// graphics card the maximum.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "game/save/schema/settings/graphics_settings.hpp"

struct DeviceFacts;
struct Settings;

enum class GraphicsPreset { Fast, Economy, Balance, Quality, Maximum };

namespace GraphicsAutoPreset {
inline constexpr int TableVersion = 4;  // of the rules, for analytics

struct PresetValues {
  TargetFps Fps;
  float ResolutionScale, RenderScale;
  ShadowsQuality Shadows;
  MipmapLimit Mipmaps;
  FootprintsLevel Footprints;
};
const PresetValues& Values(GraphicsPreset preset);
void Set(Settings& settings, GraphicsPreset preset);

// Applies a preset at the first start and returns it. Returns nullopt if it applies none, as at later starts.
std::optional<GraphicsPreset> Apply(Settings& settings, const DeviceFacts& device);
GraphicsPreset PickForThisDevice(const DeviceFacts& device);
GraphicsPreset Pick(bool apple, std::string_view gpu, std::string_view deviceModel, int memoryMb);

// Nullopt for a chip that no rule knows.
std::optional<GraphicsPreset> ByChip(bool apple, std::string_view gpu, std::string_view deviceModel);
std::optional<GraphicsPreset> ByChipForThisDevice(const DeviceFacts& device);
GraphicsPreset ByMemory(int memoryMb);

struct Chip {
  std::string Soc, Hardware;
};
Chip AndroidChip(const DeviceFacts& device);  // empty on other systems
std::string Describe(const DeviceFacts& device);
void Report(GraphicsPreset applied, const DeviceFacts& device);  // to analytics
}  // namespace GraphicsAutoPreset
