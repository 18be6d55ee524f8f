// How the Orniskra's death moves the story on.
#pragma once
#include "engine/core/task.hpp"

struct BossIdentity;
struct Quests;

namespace OrniskraQuests {
void Complete(Quests& quests);  // does nothing for steps that are completed already
Task<> CompleteSoon(BossIdentity bird);
}  // namespace OrniskraQuests
