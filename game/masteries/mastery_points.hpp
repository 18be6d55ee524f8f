// The points that the hero spends on his masteries. Those that he places or takes back in the window are tentative:
// whoever reads a node's level counts them already, but no save keeps them until they are applied.
#pragma once
#include "engine/core/event.hpp"

struct Masteries;

namespace MasteryPoints {
constexpr int FirstLevel = 5;  // of the hero: it brings the first points, and opens a tree

Masteries& OfHero();
int AllTempPoints();  // tentatively, over all trees
int AllRemovePoints();
int Free();              // left to spend after all of that
inline Event<> Applied;  // he knows other things for good now

void ApplyAll();
void Discard();
void EmptyUnlearnedSlots();  // of skills that he knew only tentatively
}  // namespace MasteryPoints
