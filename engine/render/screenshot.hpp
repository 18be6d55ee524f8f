// Pictures of the screen as files.
#pragma once
#include <filesystem>

namespace Render {
// As soon as a frame has been drawn, saves it as a PNG. Errors are logged.
void SaveScreenshot(std::filesystem::path file);

// If ScreenIsForScreenshots is set, the screen is drawn only for screenshots. IsScreenLookedAt() returns whether it has
// to be drawn now.
inline bool ScreenIsForScreenshots = false;
bool IsScreenLookedAt();
}  // namespace Render
