#include "engine/render/gpu_mirrored.hpp"

#include "engine/render/render_port.hpp"

GpuMirrored::~GpuMirrored() { Render::Port().Forget(_id); }
