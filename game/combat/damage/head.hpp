// Marks a character's head, and all below it, for arrows.
#pragma once
#include "engine/scene/component.hpp"

class Head : public Component {};
