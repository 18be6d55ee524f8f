#include <string_view>

#include "game/dungeons/logic/plan/day_plan_json.hpp"

int main(int count, char** arguments) {
  for (int i = 1; i + 1 < count; ++i)
    if (std::string_view(arguments[i]) == "--dungeon-plan") return RunDungeonPlan(arguments[i + 1]);
}
