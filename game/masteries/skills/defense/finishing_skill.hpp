// Slams and throws of the shield follow one another without a pause.
#pragma once
#include "engine/core/name.hpp"
#include "engine/core/shared.hpp"

class ITransitionResult;
class Player;

// Begins the next one as soon as the one under way has taken effect, instead of at the end of its state. Who has only
// one weapon for it plays the same state again.
Ptr<ITransitionResult> PlayFinishingSkill(Player& hero, Name state);
