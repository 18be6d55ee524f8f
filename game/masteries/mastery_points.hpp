// The points that the hero spends on his masteries. Points that he places or takes back in the window are tentative: a
// node's CurrentLevel() counts them already, but they aren't saved until they are applied.
#pragma once
#include "engine/core/event.hpp"

struct Masteries;

namespace MasteryPoints {
constexpr int FirstLevel = 5;  // the level at which a hero gets his first points and can open a tree

Masteries& OfHero();
int AllTempPoints();     // placed but not applied yet, in all trees
int AllRemovePoints();   // taken back but not applied yet, in all trees
int Free();              // left to spend, after all tentative changes
inline Event<> Applied;  // tentative points have become permanent

void ApplyAll();
void Discard();
void EmptyUnlearnedSlots();  // frees slots whose skill isn't learned
}  // namespace MasteryPoints
