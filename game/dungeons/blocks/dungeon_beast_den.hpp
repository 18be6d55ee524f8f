// Marks the template of a block whose enemies are those of the stage's beast dens. The baker notes it in the metadata.
#pragma once
#include "engine/scene/component.hpp"

class DungeonBeastDen : public Component {};
