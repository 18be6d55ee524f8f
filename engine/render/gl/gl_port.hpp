// Draws with OpenGL into a window.
#pragma once
#include <filesystem>
#include <memory>

#include "engine/render/render_port.hpp"

class Window;

// `shaders` is the folder content/shaders. The port's functions throw std::runtime_error if the driver refuses a shader
// or a render target, or has no memory for the vertices of motionless meshes.
std::unique_ptr<RenderPort> MakeGlPort(Window& window, std::filesystem::path shaders);
