// What happens in the scene during a run, as the events that objectives and statistics count.
#pragma once
#include <set>

#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/logic/run/run_event_bus.hpp"
#include "game/dungeons/run/dungeon_run_layout.hpp"
#include "game/dungeons/run/evidence/recent_hits.hpp"

class DungeonBlock;
class DungeonTrapMarker;

namespace DungeonRunEvents {
DungeonRunEventBus& Bus();
const DungeonRunLayout& Layout();  // of the stage that is played; empty between runs
Guid BlockAt(Vec3 position);       // the empty one outside all of them

// By those who know of it. Nothing is raised outside a run.
void TrapTriggered(const DungeonTrapMarker& marker, bool byPlayer);
void DestructibleBroken(const Guid& destructible, const Guid& block, DestructibleKind kind);
void PickupCollected(const Guid& pickup, std::string_view kind);
void ShrineActivated(const Guid& shrine, const Guid& block);
void InscriptionRead(const Guid& inscription, const Guid& block, int loreLine);
void PotionUsed();
void PlayerBlocked();
void SlotResolved(const Guid& slot, SlotResolveReason reason);
const std::set<Guid>& ResolvedSlots();  // so far: the first rooms tell of theirs before the run has started

void BlockEntered(DungeonBlock& block);
bool HasEntered(const Guid& block);        // in this run
const std::vector<Guid>& EnteredBlocks();  // in the order of the first entries

// Kills from held slots don't count, since whoever came from there may rise again. The first rooms hold theirs before
// the run has started.
void HoldSlot(const Guid& slot);
const std::set<Guid>& HeldSlots();

// The slot from which an enemy came, as the plan knows it; the empty one for others, and for those who were forgotten.
Guid SlotOf(Ref<SceneObject> enemy);
void ForgetEnemy(Ref<SceneObject> enemy);
}  // namespace DungeonRunEvents
