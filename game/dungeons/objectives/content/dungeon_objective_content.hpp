// Fills the slots of a stage's loaded rooms with what its objectives need: relics, fires to light and inscriptions.
// What the hero has found counts once in a run.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/event.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/dungeons/logic/plan/key_spot.hpp"
#include "game/dungeons/logic/plan/picked_objective.hpp"

class DungeonBlock;
class DungeonBlockScene;
class DungeonObjectiveSlot;
struct StagePlan;

namespace DungeonObjectiveContent {
inline constexpr int LoreLineCount = 8, RelicVariants = 3;
inline constexpr std::string_view RelicAddressPrefix = "dungeon-relic-", BrazierAddress = "dungeon-brazier-objective",
                                  ObeliskAddress = "dungeon-obelisk-objective",
                                  TabletAddress = "dungeon-inscription-tablet";

inline Event<> Changed;  // the hero has found something, or Activate was called

void Activate(std::shared_ptr<StagePlan> plan, const StageObjectives& objectives);  // fills the objectives' slots
std::shared_ptr<const StagePlan> Plan();                                            // null between runs, until Activate
void Track(DungeonBlockScene& scene, DungeonBlock& block);                          // call it when a room was loaded

int RelicsRequired();
int RelicsFound();
int ShrinesLit();
int InscriptionsRead();
bool IsRelicTaken(const KeySpot& spot);
bool IsShrineLit(const KeySpot& spot);
bool IsInscriptionRead(const KeySpot& spot);
bool TakeRelic(const KeySpot& spot);  // false if it was taken before

LocString LoreText(int line);

const std::vector<Ref<DungeonObjectiveSlot>>& Slots();  // of the loaded rooms
bool ShowAll();
void SetShowAll(bool showAll);  // for tools: also fills slots that no objective uses
}  // namespace DungeonObjectiveContent
