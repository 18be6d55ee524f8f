// Slams and throws of the shield follow one another without a pause.
#pragma once

class Player;

// Lets him begin the next one as soon as the one under way has taken effect, instead of at the end of its state.
void LetFinishingSkillGo(Player& hero);
