#include "game/ui/kit/small_windows/window_crafting_bar_difficulty.hpp"

#include "engine/data/types.hpp"

REGISTER_TYPE(WindowCraftingBarDifficulty);

void WindowCraftingBarDifficulty::Describe(Fields& f) {
  f("hitPointsCount", HitPointsCount);
  f("hitPointWidth", HitPointWidth);
  f("animations", Animations);
  f("animationSpeed", AnimationTimer);
}
