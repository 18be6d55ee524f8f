// Draws with OpenGL into a window.
#pragma once
#include <filesystem>
#include <memory>

#include "engine/render/render_port.hpp"

class Window;

// `shaders` is the folder content/shaders. Throws std::runtime_error when the driver can't do it.
std::unique_ptr<RenderPort> MakeGlPort(Window& window, std::filesystem::path shaders);
