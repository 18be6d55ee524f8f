// Pictures of the screen as files.
#pragma once
#include <filesystem>

namespace Render {
// Of the frame that is being made, as a PNG. What goes wrong is logged.
void SaveScreenshot(std::filesystem::path file);
}  // namespace Render
