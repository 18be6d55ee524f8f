// Marks the template of a block whose enemies are those of the stage's beast dens. The block's metadata records the
// mark, too.
#pragma once
#include "engine/scene/component.hpp"

class DungeonBeastDen : public Component {};
