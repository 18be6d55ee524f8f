// The relics that an objective of the stage asks for.
#pragma once
#include "game/dungeons/keys/scattered_pickups.hpp"

class DungeonRelics : public ScatteredPickups<&StagePlan::Relics, false> {};
