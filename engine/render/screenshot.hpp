// Pictures of the screen as files.
#pragma once
#include <filesystem>

namespace Render {
// Saves the current frame as a PNG. Errors are logged.
void SaveScreenshot(std::filesystem::path file);

// If ScreenIsForScreenshots is set, only frames with a screenshot are drawn to the screen. IsScreenLookedAt() returns
// whether the current frame is drawn.
inline bool ScreenIsForScreenshots = false;
bool IsScreenLookedAt();
}  // namespace Render
