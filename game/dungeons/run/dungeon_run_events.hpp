// What happens in the scene during a run, as the events that objectives and statistics count.
#pragma once
#include <set>

#include "game/dungeons/hooks/dungeon_run_events.hpp"
#include "game/dungeons/logic/run/run_event_bus.hpp"

class DungeonTrapMarker;

namespace DungeonRunEvents {
DungeonRunEventBus& Bus();

// Nothing is raised outside a run.
void TrapTriggered(const DungeonTrapMarker& marker, bool byPlayer);
void DestructibleBroken(const Guid& destructible, const Guid& block, DestructibleKind kind);
void SlotResolved(const Guid& slot, SlotResolveReason reason);

// Kills from held slots don't count: whoever came from there may rise again. Also before the run has started.
void HoldSlot(const Guid& slot);
const std::set<Guid>& HeldSlots();
void ForgetEnemy(Ref<SceneObject> enemy);
}  // namespace DungeonRunEvents
