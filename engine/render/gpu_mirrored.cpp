/*
 * Makes the render port forget an object's copies by id, on demand or at destruction.
 */
#include "engine/render/gpu_mirrored.hpp"

#include "engine/render/render_port.hpp"

GpuMirrored::~GpuMirrored() { DropCopies(); }

void GpuMirrored::DropCopies() const { Render::Port().Forget(_id); }
