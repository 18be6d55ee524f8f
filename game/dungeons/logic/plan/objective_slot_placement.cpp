/*
 * Turns a stage's picked objectives into concrete spots in its blocks. Apply empties the old
 * lists, then fills those that the kinds of the picks call for. Candidates are gathered in layout
 * order, and Take puts them into a drawn order and cuts the list. Keys and fragments must be in
 * the plan before Apply runs, because relics keep out of their blocks.
 */
#include "game/dungeons/logic/plan/objective_slot_placement.hpp"

#include <numeric>

#include "game/dungeons/logic/dungeon_seeds.hpp"

namespace {
// The count must not be negative, since the cast would make it huge; callers return early below 1.
// With the same stream and candidates, a smaller count gives the beginning of the longer list.
std::vector<KeySpot> Take(SplitMix64& stream, const std::vector<KeySpot>& candidates, int count) {
  std::vector<KeySpot> spots = stream.OrderBy(candidates);
  if (spots.size() > size_t(count)) spots.resize(size_t(count));
  return spots;
}

// Every live slot is a candidate of its own, so one block can get several spots, unlike with
// relics.
std::vector<KeySpot> PickSlots(const Layout& layout, ObjectiveSlotPlacement::SlotList slots, int count,
                               SplitMix64 stream) {
  if (count < 1) return {};
  std::vector<KeySpot> candidates;
  for (const PlacedBlock& placed : layout.Blocks) {
    if (!ObjectiveSlotPlacement::CanHoldShrineOrInscription(placed)) continue;
    for (const ObjectiveSlotMeta* slot : ObjectiveSlotPlacement::KeptSlots(placed, slots))
      candidates.push_back({placed.Index, placed.Guid, slot->Guid});
  }
  return Take(stream, candidates, count);
}
}  // namespace

namespace ObjectiveSlotPlacement {
void Apply(StagePlan& plan, const StageObjectives* objectives, int loreLineCount) {
  plan.Relics.clear();
  plan.Shrines.clear();
  plan.Inscriptions.clear();
  plan.LoreLines.clear();
  const Layout* layout = plan.Layout();
  if (!objectives || !layout) return;

  for (const PickedObjective* pick : {&objectives->Clear, &objectives->Exploration, &objectives->Trial}) {
    // Kinds that need slots place nothing when the target is 0.
    if (!*pick || pick->Target < 1) continue;
    switch (pick->Kind) {
      case ObjectiveKind::Braziers:
      case ObjectiveKind::Obelisks: plan.Shrines = Shrines(*layout, pick->Target, plan.StageSeed); break;
      case ObjectiveKind::Inscriptions:
        plan.Inscriptions = Inscriptions(*layout, pick->Target, plan.StageSeed);
        // Lore lines match the inscriptions by index, so they have to be made after them.
        plan.LoreLines = LoreLines(plan.Inscriptions, plan.StageSeed, loreLineCount);
        break;
      case ObjectiveKind::Relics: plan.Relics = Relics(*layout, Taken(plan), pick->Target, plan.StageSeed); break;
      default: break;
    }
  }
}

std::vector<KeySpot> Taken(const StagePlan& plan) {
  std::vector<KeySpot> taken = plan.Keys;
  taken.insert(taken.end(), plan.Fragments.begin(), plan.Fragments.end());
  return taken;
}

// Offers at most one slot per block. It is drawn while the candidates are gathered, so a block
// more or less shifts the draws for those after it.
std::vector<KeySpot> Relics(const Layout& layout, std::span<const KeySpot> taken, int count, uint64_t stageSeed) {
  if (count < 1) return {};
  SplitMix64 stream = DungeonSeeds::Stream(stageSeed, "relics");
  std::vector<KeySpot> candidates;
  for (const PlacedBlock& placed : layout.Blocks) {
    if (!CanHoldRelic(placed) || IsTaken(placed, taken)) continue;
    auto slots = KeptSlots(placed, &BlockMetadata::PickupSlots);
    // NextInt needs at least one slot to choose from.
    if (slots.empty()) continue;
    candidates.push_back({placed.Index, placed.Guid, slots[size_t(stream.NextInt(int(slots.size())))]->Guid});
  }
  return Take(stream, candidates, count);
}

std::vector<KeySpot> Shrines(const Layout& layout, int count, uint64_t stageSeed) {
  return PickSlots(layout, &BlockMetadata::ShrineSlots, count, DungeonSeeds::Stream(stageSeed, "shrines"));
}
std::vector<KeySpot> Inscriptions(const Layout& layout, int count, uint64_t stageSeed) {
  return PickSlots(layout, &BlockMetadata::InscriptionSlots, count, DungeonSeeds::Stream(stageSeed, "inscriptions"));
}

std::vector<int> LoreLines(std::span<const KeySpot> inscriptions, uint64_t stageSeed, int lineCount) {
  std::vector<int> lines(inscriptions.size());
  if (lineCount < 1 || lines.empty()) return lines;
  auto order = std::vector<int>(size_t(lineCount));
  std::iota(order.begin(), order.end(), 0);
  DungeonSeeds::Stream(stageSeed, "lore").Shuffle(order);
  // With three lines in the order 2, 0, 1, five inscriptions get 2, 0, 1, 2, 0.
  for (size_t i = 0; i < lines.size(); ++i) lines[i] = order[i % order.size()];
  return lines;
}
}  // namespace ObjectiveSlotPlacement
