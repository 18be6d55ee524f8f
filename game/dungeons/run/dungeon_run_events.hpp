// What happens in the scene during a run, as the events that objectives and analytics count.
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
Guid BlockAt(Vec3 position);       // empty outside all blocks

// Other code calls these functions when such a thing has happened. During a run, each raises its event on Bus().
void TrapTriggered(const DungeonTrapMarker& marker, bool byPlayer);
void DestructibleBroken(const Guid& destructible, const Guid& block, DestructibleKind kind);
void PickupCollected(const Guid& pickup, std::string_view kind);
void ShrineActivated(const Guid& shrine, const Guid& block);
void InscriptionRead(const Guid& inscription, const Guid& block, int loreLine);
void PotionUsed();
void PlayerBlocked();
void SlotResolved(const Guid& slot, SlotResolveReason reason);
const std::set<Guid>& ResolvedSlots();  // including those that the first rooms resolve before the run has started

void BlockEntered(DungeonBlock& block);
bool HasEntered(const Guid& block);        // in this run
const std::vector<Guid>& EnteredBlocks();  // in the order of the first entries

// An enemy from a held slot may rise again. So the objectives Kills and SlayAll don't count it when it is killed, but
// when SlotResolved is called for its slot. The first rooms hold their slots before the run has started.
void HoldSlot(const Guid& slot);
const std::set<Guid>& HeldSlots();

// The slot from which an enemy came: the GUID of its spawner. Empty for enemies without a slot, and after ForgetEnemy.
Guid SlotOf(Ref<SceneObject> enemy);
void ForgetEnemy(Ref<SceneObject> enemy);
}  // namespace DungeonRunEvents
