// Marks a character's head: arrows that strike this object or its children can be head shots.
#pragma once
#include "engine/scene/component.hpp"

class Head : public Component {};
