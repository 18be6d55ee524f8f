// Compiles shaders before they are used, once for each version of the game, and switches soft shadows on and off.
#pragma once
#include <string_view>

#include "engine/core/event.hpp"

class Transform;

// Some drivers crash while they compile the variants for soft shadows. So a flag is saved before that and cleared after
// it. A start that still finds the flag goes back to hard shadows.
namespace ShaderWarmup {
inline constexpr std::string_view DungeonAddress = "ShaderVariants-Dungeons",
                                  DungeonSoftShadowsAddress = "ShaderVariants-Dungeons-SoftShadows",
                                  LoadingName = "preparing shaders";

Task<> PrepareAsync();
Task<> WarmUpMenuAsync(Ref<Transform> progressHolder);
Task<> WarmUpDungeonAsync(CancelToken cancellation = {});  // behind the loading screen; errors are logged

// If shaders must be compiled for this, asks the player first. Calls `accepted` before the work begins. Returns false
// if the player declined or the work failed.
Task<bool> ChangeSoftShadowsAsync(bool softShadows, Callback<void()> accepted = nullptr);
}  // namespace ShaderWarmup
