// Scripts and characters call these functions to move the story on. They never change a quest that has ended, so it may
// be marked any number of times.
#pragma once
#include <initializer_list>

#include "game/save/schema/quests/quests.hpp"

Quests& HeroQuests();           // of the hero who is played
bool MarkActive(Quest& quest);  // both return whether the quest changed
bool MarkCompleted(Quest& quest);
void CompleteActive(std::initializer_list<Quest*> quests);  // skips those that haven't begun
