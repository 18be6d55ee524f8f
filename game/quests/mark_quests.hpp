// How scripts and people move the story on. What has ended stays as it is, so a mark may come as often as it likes.
#pragma once
#include "game/save/schema/quests/quests.hpp"

Quests& HeroQuests();           // of the hero who is played
bool MarkActive(Quest& quest);  // whether that changed it
bool MarkCompleted(Quest& quest);
