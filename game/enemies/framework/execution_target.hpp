// Marks an enemy who is built like a man: the hero can execute him.
#pragma once
#include "engine/scene/component.hpp"

class ExecutionTarget : public Component {};
