// What the hero pays stamina for.
#pragma once

enum class StaminaAction { Attack, Sprint, Roll, Block, Kick, Climb, StepBack };
