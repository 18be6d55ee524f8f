// Ground slams and shield throws can follow one another without a pause.
#pragma once
#include "engine/core/name.hpp"
#include "engine/core/shared.hpp"

class ITransitionResult;
class Player;

// Plays the animation state of such a skill. If another one is still playing but has already taken effect, the rest of
// its state is skipped. Both may be the same state.
Ptr<ITransitionResult> PlayFinishingSkill(Player& hero, Name state);
