/*
 * Keeps the stage's plan, the run's finds and the loaded slots in one static state, and makes what
 * the slots show match it. Activate and Track lead to Refresh, which asks Wanted for a slot's
 * address and, if that has changed, destroys the old content and lets Fill load and clone the new.
 * Bind connects the clone to Light or Read, which record the find, then raise the run's event and
 * Changed.
 */
#include "game/dungeons/objectives/content/dungeon_objective_content.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/start_up.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_scene.hpp"
#include "game/dungeons/hooks/dungeon_hooks.hpp"
#include "game/dungeons/keys/dungeon_key_pickup.hpp"
#include "game/dungeons/logic/dungeon_rolls.hpp"
#include "game/dungeons/logic/layout/block_guids.hpp"
#include "game/dungeons/logic/plan/attempt_finds.hpp"
#include "game/dungeons/logic/plan/objective_slot_placement.hpp"
#include "game/dungeons/objectives/content/dungeon_inscription_tablet.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_shrine.hpp"
#include "game/dungeons/objectives/content/dungeon_objective_slot.hpp"
#include "game/dungeons/run/dungeon_run_events.hpp"
#include "game/dungeons/spawns/dungeon_deactivate_probability.hpp"

namespace DungeonObjectiveContent {
namespace {
struct State {
  std::vector<Ref<DungeonObjectiveSlot>> Slots;
  AttemptFinds Finds;
  std::shared_ptr<StagePlan> Plan;
  bool IsActive = false;  // false: Plan is null or of a run that has ended
  bool HasObelisks = false;
  bool ShowsAll = false;
} content;

const AttemptFinds& Finds() { return content.Finds; }
bool IsLaidOut() { return content.IsActive && content.Plan; }

// What a slot should show

struct WantedContent {
  std::string Address;  // empty: nothing
  KeySpot Spot;
  int LoreLine = 0;
};

// Compares block and key but not BlockIndex, which a slot doesn't know. The result points into
// `spots`, and LoreLineOf relies on that.
const KeySpot* FindSpot(const std::vector<KeySpot>& spots, const KeySpot& place) {
  const auto found = std::ranges::find_if(
      spots, [&](const KeySpot& spot) { return spot.BlockGuid == place.BlockGuid && spot.SpotKey == place.SpotKey; });
  return found == spots.end() ? nullptr : &*found;
}

WantedContent WantedRelic(const KeySpot& spot) {
  // A taken relic wants nothing, so the next refresh removes it and a room that is loaded again
  // doesn't offer it twice.
  if (Finds().HasRelic(spot.Id())) return {};
  const int variant = 1 + DungeonRolls::VariantIndex(spot.BlockGuid, spot.SpotKey, RelicVariants);
  return {std::string(RelicAddressPrefix) + std::to_string(variant), spot};
}

// Being lit doesn't change the address, so a refresh leaves a burning shrine in place. Bind passes
// the lit state to new copies.
WantedContent WantedShrine(const KeySpot& spot) {
  return {std::string(content.HasObelisks ? ObeliskAddress : BrazierAddress), spot};
}

// `planned` must point into the plan's Inscriptions, as its offset there is the index of its line:
// the third inscription gets LoreLines[2]. Slots outside the plan, which appear with ShowsAll,
// derive a line from their block and key.
int LoreLineOf(const KeySpot* planned, const KeySpot& spot) {
  if (!planned) return DungeonRolls::VariantIndex(spot.BlockGuid, spot.SpotKey, LoreLineCount);
  const size_t index = size_t(planned - content.Plan->Inscriptions.data());
  return index < content.Plan->LoreLines.size() ? content.Plan->LoreLines[index] : 0;
}

WantedContent Wanted(const DungeonObjectiveSlot& slot) {
  using enum DungeonObjectiveSlotKind;
  if (!IsLaidOut() || !slot.Block || !DungeonDeactivateProbability::KeptInBlock(slot.Tf(), slot.Block->Guid)) return {};
  const StagePlan& plan = *content.Plan;
  const KeySpot here{.BlockIndex = -1, .BlockGuid = slot.Block->Guid, .SpotKey = slot.Key()};
  const KeySpot* planned = FindSpot(slot.Kind() == Pickup   ? plan.Relics
                                    : slot.Kind() == Shrine ? plan.Shrines
                                                            : plan.Inscriptions,
                                    here);
  if (!planned && !content.ShowsAll) return {};
  // The planned spot is preferred because `here` has no real block index.
  const KeySpot spot = planned ? *planned : here;
  switch (slot.Kind()) {
    case Pickup: return WantedRelic(spot);
    case Shrine: return WantedShrine(spot);
    case Inscription: return {std::string(TabletAddress), spot, LoreLineOf(planned, spot)};
  }
  return {};
}

// What the hero finds

void Light(const std::string& id, const Guid& shrine, const Guid& block) {
  // Finds decides whether this is new; if not, neither event is raised and nothing counts twice.
  if (!content.Finds.Light(id)) return;
  DungeonRunEvents::ShrineActivated(shrine, block);
  Changed.RaiseGuarded();
}

void Read(const std::string& id, const Guid& inscription, const Guid& block, int loreLine) {
  if (!content.Finds.Read(id)) return;
  DungeonRunEvents::InscriptionRead(inscription, block, loreLine);
  Changed.RaiseGuarded();
}

// The components found on the copy decide what gets bound. The callbacks capture by value, since
// they run after Bind has returned and its locals are gone.
void Bind(const SceneObject& made, const WantedContent& wanted) {
  const Guid block = wanted.Spot.BlockGuid, guid = BlockGuids::Scoped(block, wanted.Spot.SpotKey);
  const std::string id = wanted.Spot.Id();
  if (const auto relic = made.Find<DungeonKeyPickup>()) relic->Bind(wanted.Spot);
  if (const auto shrine = made.Find<DungeonObjectiveShrine>())
    shrine->Bind(guid, Finds().IsLit(id), {shrine.Get(), [=] { Light(id, guid, block); }});
  if (const auto tablet = made.Find<DungeonInscriptionTablet>())
    tablet->Bind(wanted.LoreLine, {tablet.Get(), [=, line = wanted.LoreLine] { Read(id, guid, block, line); }});
}

// Filling the slots

void Refresh(DungeonObjectiveSlot& slot);

// Failures are logged and become null. If they escaped into Fill, the slot would stay marked as
// loading and Refresh would skip it from then on.
Task<Ptr<Template>> LoadContent(std::string address) {
  try {
    co_return co_await Assets::Load<Template>(address).Wait();
  } catch (const std::exception& error) { Log::Exception(error); }
  co_return nullptr;
}

// Takes the address by value, because the caller's string may be gone when the load finishes.
Task<> Fill(Ref<DungeonObjectiveSlot> slot, std::string address) {
  slot->Loading = true;
  const Ptr<Template> model = co_await LoadContent(address);
  // The slot's room may have been unloaded during the wait.
  if (!slot) co_return;
  slot->Loading = false;
  if (!model) co_return;  // a later refresh tries again
  // Asks again, since the plan or the finds may have changed during the load. Refresh returns at
  // once for a loading slot, so such a change is caught up with here.
  const WantedContent wanted = Wanted(*slot);
  if (wanted.Address != address || slot->Content) {
    Refresh(*slot);
    co_return;
  }
  auto bind = [&](SceneObject& made) { Guarded(&made, [&] { Bind(made, wanted); }); };
  slot->Content = &Clone(model->Root(), Place::At(slot->Tf().Position(), slot->Tf().Rotation(), &slot->Tf()), bind);
  slot->ContentAddress = address;
}

void Refresh(DungeonObjectiveSlot& slot) {
  // Allows one load per slot at a time; Fill compares the addresses when it is done.
  if (slot.Loading) return;
  const std::string address = Wanted(slot).Address;
  if (slot.Content && slot.ContentAddress == address) return;
  if (slot.Content) slot.Content->Destroy();
  slot.Content = nullptr;
  slot.ContentAddress.clear();
  if (!address.empty()) Fill(&slot, address).Detach();
}

void ForgetLostSlots() {
  std::erase_if(content.Slots, [](const auto& slot) { return !slot; });
}

void RefreshAll() {
  ForgetLostSlots();
  // Walks a copy, so the loop stays valid even if the list changes during a refresh.
  for (const auto& slot : std::vector(content.Slots))
    if (slot) Refresh(*slot);
}

// When runs begin and end

bool IsObelisks(const PickedObjective& pick) { return pick && pick.Kind == ObjectiveKind::Obelisks; }

// Forgets the previous run, unless Activate was already called for this one.
void OnRunStarted(DungeonLevelStageSettings&) {
  if (content.Finds.IsAttempt(DungeonHooks::RunStartTime)) return;
  content.IsActive = false;
  content.Plan = nullptr;
  content.Finds.End();
  RefreshAll();
}

// Plan() is null from here on, but the slots keep what they show, as nothing refreshes them until
// later.
void OnRunEnded(Ref<DungeonLevelStageSettings>, RunEndReason) {
  content.IsActive = false;
  content.Finds.End();
}

START_UP(ResetStatics, [] {
  content = {};
  Changed.Clear();
});
START_UP(BeforeFirstScene, [] {
  DungeonHooks::RunStarted.Add(&OnRunStarted);
  DungeonHooks::RunEnded.Add(&OnRunEnded);
});
}  // namespace

void Activate(std::shared_ptr<StagePlan> plan, const StageObjectives& objectives) {
  if (!plan) return;
  // The finds must belong to this run before RefreshAll, or Wanted would judge relics by those of
  // the previous one. Changed comes last, so its listeners see the new plan and counts.
  content.Finds.Begin(DungeonHooks::RunStartTime);
  // Works on the caller's plan itself, not on a copy.
  ObjectiveSlotPlacement::Apply(*plan, &objectives, LoreLineCount);
  content.Plan = std::move(plan);
  content.IsActive = true;
  // One obelisk objective, in either place, turns all shrines of the stage into obelisks.
  content.HasObelisks = IsObelisks(objectives.Exploration) || IsObelisks(objectives.Trial);
  RefreshAll();
  Changed.RaiseGuarded();
}

std::shared_ptr<const StagePlan> Plan() { return content.IsActive ? content.Plan : nullptr; }

void Track(DungeonBlockScene& scene, DungeonBlock& block) {
  if (!DungeonHooks::IsDungeonMode()) return;
  ForgetLostSlots();
  constexpr bool AlsoInactive = true;
  for (const auto& root : scene.Object().InScene()->Roots())
    for (const auto& slot : root->FindAllBelow<DungeonObjectiveSlot>(AlsoInactive)) {
      // Must come before Refresh, as Wanted gives nothing for a slot without a block.
      slot->Block = &block;
      // Tracking the same scene again doesn't list its slots twice.
      AddUnique(content.Slots, slot);
      Refresh(*slot);
    }
}

int RelicsRequired() { return IsLaidOut() ? int(content.Plan->Relics.size()) : 0; }
int RelicsFound() { return Finds().Relics(); }
int ShrinesLit() { return Finds().ShrinesLit(); }
int InscriptionsRead() { return Finds().InscriptionsRead(); }
bool IsRelicTaken(const KeySpot& spot) { return Finds().HasRelic(spot.Id()); }
bool IsShrineLit(const KeySpot& spot) { return Finds().IsLit(spot.Id()); }
bool IsInscriptionRead(const KeySpot& spot) { return Finds().IsRead(spot.Id()); }

bool TakeRelic(const KeySpot& spot) {
  // Without an active plan nothing is recorded, so the caller gets false then as well.
  if (!IsLaidOut() || !content.Finds.TakeRelic(spot.Id())) return false;
  DungeonRunEvents::PickupCollected(BlockGuids::Scoped(spot.BlockGuid, spot.SpotKey), "relic");
  // Removes the model, since Wanted no longer asks for this relic.
  RefreshAll();
  Changed.RaiseGuarded();
  return true;
}

LocString LoreText(int line) {
  return {"Master", Name("Dungeon Lore " + std::to_string(std::clamp(line, 0, LoreLineCount - 1) + 1))};
}

const std::vector<Ref<DungeonObjectiveSlot>>& Slots() { return content.Slots; }
bool ShowAll() { return content.ShowsAll; }
void SetShowAll(bool showAll) {
  content.ShowsAll = showAll;
  // Switching it off thereby clears the slots that the plan doesn't use.
  RefreshAll();
}
}  // namespace DungeonObjectiveContent
