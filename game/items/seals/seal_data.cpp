/*
 * Holds what seals have in common: dropping them, checking whether they fit an item, and applying
 * them. ApplyTo takes a random stream for the item, stores a snapshot for undo, raises the
 * corruption, lets the subclass change the item, and records the seal in the item's list.
 * ApplyToAsync does the same and then waits for the subclass's follow-up, such as a choice by the
 * player.
 */
#include "game/items/seals/seal_data.hpp"

#include "engine/core/start_up.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/seals/seal_snapshot.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/save/schema/random/persisted_rng.hpp"

REGISTER_TYPE(SealData);
START_UP(BeforeFirstScene, [] {
  AI::SealChance.Add(
      [](Vec3 position, Ref<Scene> scene) { SealData::TryDrop(position, scene, AdditionalDropType::Enemy).Detach(); });
});

namespace {
// An item in the save has a random stream of its own, so that reloading and sealing it again gives the same result.
RandomStream StreamOf(const IInventoryItem& item) {
  // The stored equipment is found as the parent of the modifiers. An item without modifiers, or
  // with another parent, gets a fresh stream, whose results don't repeat.
  auto* stored = item.Modifiers() ? As<InventoryItemEquipment>(item.Modifiers()->Parent()) : nullptr;
  return stored ? PersistedRng::TakeForItem(*stored) : RandomStream(Random::Int(0, std::numeric_limits<int>::max()));
}
}  // namespace

Ptr<SealData> SealData::Drop(RandomStream* rnd) { return BonusDrops::ByWeight(GetAvailableItemsToDrop(), rnd); }

Ptr<SealData> SealData::TryDrop(AdditionalDropType dropType, RandomStream* rnd) {
  return ProbabilitiesUtils::DoExperiment(GetDropChance(dropType), rnd) ? Drop(rnd) : nullptr;
}

Task<Ref<InteractablePickUp>> SealData::TryDrop(Vec3 position, Ref<Scene> scene, AdditionalDropType dropType) {
  return BonusDrops::Throw(TryDrop(dropType, nullptr), position, scene);
}

bool SealData::IsApplicableTo(const IInventoryItem& item) const {
  // An item that has no curse property counts as not cursed.
  const bool isCursed = item.IsCursed() && item.IsCursed()->Value();
  return IsApplicableByCorruption(item) && !isCursed && IsApplicableToInternal(item);
}

bool SealData::IsApplicableByCorruption(const IInventoryItem& item) const { return !item.IsCorrupted(); }

void SealData::ApplyTo(IInventoryItem& item) {
  RandomStream rnd = StreamOf(item);
  // Has to come before the corruption and the change, or the undo would bring back an item that is
  // altered already.
  if (const auto undo = item.SealUndo(); undo && KeepsUndo()) *undo = SealSnapshot::Capture(item);
  // Shares one stream with the next step, so swapping the two would change what a saved item gets.
  ApplyCorruption(item, rnd);
  ApplyToInternal(item, rnd);
  AddSealToList(item);
}

Task<> SealData::ApplyToAsync(Ptr<IInventoryItem> item, ChoicePresenter presentChoice) {
  ApplyTo(*item);
  co_await AfterAppliedAsync(item, std::move(presentChoice));
}

void SealData::ApplyCorruption(IInventoryItem& item, RandomStream& rnd) const {
  const auto corruption = item.Corruption();
  if (!corruption || _corruptionChance <= 0) return;
  // The risk builds up with each seal: at 0.05, a seal with 0.01 makes it 0.06. The item then has
  // a 6% chance to go to 1, and otherwise stays at 0.06.
  const float grown = corruption->Value() + _corruptionChance;
  *corruption = ProbabilitiesUtils::DoExperiment(grown, &rnd) ? 1 : std::min(grown, 1.f);
}

void SealData::AddSealToList(IInventoryItem& item) const {
  const auto applied = item.AppliedSeals();
  if (!applied) return;
  // A new GUID as the key lets the same seal appear in the list more than once. The entry exists
  // before Count is read, so Count includes it.
  AppliedSealEntry& entry = (*applied)[Guid::New()];
  entry.Order = applied->Count() + 1;  // the first entry gets 2, as in existing saves
  entry.DataGuid = Guid();
}

// For example, "Seal-14-Seal of Tyche" and "desc" give the key "Seal-14-Seal of Tyche-desc".
LocString SealData::Text(std::string_view ending) const {
  return LocString("Items", ::Name(fmt::format("{}-{}", TextKey(), ending)));
}

StatLines SealData::GetLocalizedStats(IInventoryItem&) const {
  StatLines lines{MasterText("Relic"), Text("desc"), MasterText("item-desc-tooltip", UsageTooltip())};
  if (_corruptionChance > 0)
    lines.push_back(
        MasterText("n-stat-negative", MasterText("Chance To Corrupt an Item"), NumberText(_corruptionChance, "+0%")));
  return lines;
}

StatLines SealData::GetSources() const {
  return {MasterText("Chests"), MasterText("Dungeons"), MasterText("Defeat Enemies")};
}

void SealData::Describe(Fields& f) {
  StackableItem::Describe(f);
  f("corruptionChance", _corruptionChance);
}
