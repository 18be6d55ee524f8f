/*
 * Registers CopyPosition, whose behaviour is written entirely in its header.
 */
#include "game/animation/appearance/copy_position.hpp"

REGISTER_TYPE(CopyPosition);
