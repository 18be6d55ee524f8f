/*
 * Registers the three marker components, which have no fields or behaviour of their own.
 */
#include "game/ui/kit/windows/window_markers.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(PopupWindow);
REGISTER_TYPE(WorldBehindWindow);
REGISTER_TYPE(KeepCameraWindow);
