// What happens to the program as a whole.
#pragma once
#include <string>

#include "engine/core/event.hpp"

enum class MemoryLevel : uint8_t { Unknown, Low, Medium, High, Critical };

// The window layer raises these in the Input phase, each handler guarded: `Application::LowMemory.RaiseGuarded()`.
// Every start of the game begins without handlers.
namespace Application {
inline Event<bool> PauseChanged;  // true: the system has suspended the game; no frames run until it resumes
inline Event<bool> FocusChanged;  // whether it gets keys and touches
inline Event<> LowMemory;
inline Event<MemoryLevel> MemoryLevelChanged;  // how much is in use

inline Event<> Quitting;    // raised once by the main loop before anything is torn down: the last moment to save
inline bool Quits = false;  // set it to end the program after this frame

inline std::string Version;  // of the installed game, as "1.24.0"; set by the PlatformHost
}  // namespace Application
