// Tags for stamina that drains bit by bit. Such a drain may empty the pool without exhausting the hero.
#pragma once

struct SprintStaminaConsumptionTag {};
struct ClimbStaminaConsumptionTag {};
