/*
 * Fires the impulse source each time the component is enabled.
 */
#include "game/animation/props/camera_impulse_on_enable.hpp"

#include "engine/camera/impulse.hpp"
#include "engine/data/types.hpp"

REGISTER_TYPE(CameraImpulseOnEnable);

void CameraImpulseOnEnable::OnEnabled() { _source->Fire(); }
