// Has the shaders compiled ahead of their use, once for each version of the game; and decides on soft shadows.
#pragma once
#include <string_view>

#include "engine/core/event.hpp"

class Transform;

// Some drivers crash on the soft variants. So a flag is on the disk while those compile, and a start that finds it
// goes back to hard shadows.
namespace ShaderWarmup {
inline constexpr std::string_view DungeonAddress = "ShaderVariants-Dungeons",
                                  DungeonSoftShadowsAddress = "ShaderVariants-Dungeons-SoftShadows",
                                  LoadingName = "preparing shaders";

Task<> PrepareAsync();
Task<> WarmUpMenuAsync(Ref<Transform> progressHolder);
Task<> WarmUpDungeonAsync(CancelToken cancellation = {});  // behind the loading screen; what fails is logged

// If shaders must be compiled for it, asks the player first. Calls `accepted` before the work begins, and returns
// whether it was done.
Task<bool> ChangeSoftShadowsAsync(bool softShadows, Callback<void()> accepted = nullptr);
}  // namespace ShaderWarmup
