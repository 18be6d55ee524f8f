// Events that concern the whole program.
#pragma once
#include <string>

#include "engine/core/event.hpp"

enum class MemoryLevel : uint8_t { Unknown, Low, Medium, High, Critical };

// The window raises the first three in Phase::Input, each handler guarded: `Application::LowMemory.RaiseGuarded()`.
// Every start of the game begins without handlers.
namespace Application {
inline Event<bool> PauseChanged;  // true: the system has put the game into the background, where it may run no frames
inline Event<bool> FocusChanged;  // whether the window has the keyboard focus
inline Event<> LowMemory;
inline Event<MemoryLevel> MemoryLevelChanged;  // how much is in use; nothing but tests raises it

inline Event<> Quitting;    // raised once before anything is torn down: the last moment to save
inline bool Quits = false;  // set it to end the program after this frame

inline std::string Version;  // of the installed game, as "1.24.0"; set by the PlatformHost
}  // namespace Application
