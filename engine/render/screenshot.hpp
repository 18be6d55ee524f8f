// Pictures of the screen as files.
#pragma once
#include <filesystem>

namespace Render {
// Of the frame that is being made, as a PNG. What goes wrong is logged.
void SaveScreenshot(std::filesystem::path file);

// Nobody looks at a screen that is only there for screenshots: the frames between them need not be drawn.
inline bool ScreenIsForScreenshots = false;
bool IsScreenLookedAt();
}  // namespace Render
