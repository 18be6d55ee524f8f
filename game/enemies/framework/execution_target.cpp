/*
 * Registers the component, which has no data: its presence is the mark.
 */
#include "game/enemies/framework/execution_target.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(ExecutionTarget);
