/*
 * Registers the pose-keeping components, whose code is in the header.
 */
#include "game/props/keep_pose.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(KeepRotation);
REGISTER_TYPE(KeepUpVector);
REGISTER_TYPE(KeepScaleLateUpdate);
