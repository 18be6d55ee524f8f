/*
 * Decides how hammers drop, how much a blow mends and when a hammer breaks. "Use" only raises
 * UseRequested; the mending itself is done by Repair, which works out the value, rolls for a break
 * and then raises the item's durability. Break rolls are counted in the current hero's save, while
 * the forced first drops are counted in storage shared by all heroes. RepairHammerData supplies
 * the inventory side, so the rules in IRepairHammerData do not depend on how hammers are stored.
 */
#include "game/items/usable/repair_hammer_data.hpp"

#include "engine/core/start_up.hpp"
#include "game/analytics/firebase_analytics_provider.hpp"
#include "game/audio/sound_manager.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

REGISTER_TYPE(RepairHammerData);
// The event is static and would otherwise keep its subscribers beyond the objects that added them.
START_UP(ResetStatics, [] { IRepairHammerData::UseRequested.Clear(); });

namespace {
CharacterStorage& Hero() { return Facade::Storage->CurrentCharacterStorage(); }

// Reports name a hammer by the part of its name after the last hyphen.
void Report(const std::string& event, std::string_view hammerName) {
  // Each report goes out twice: once with the label inside the event's name and once with it as a
  // parameter.
  const std::string_view label = StringExtension::LastDash(hammerName);
  FirebaseAnalyticsProvider::Send(fmt::format("{}_{}", event, label));
  FirebaseAnalyticsProvider::Send(event, {{"itemName", label}});
}

void Play(const AssetRef<AudioEffect>& sound) {
  if (sound.IsSet()) SoundManager::PlaySfx2D(sound).Detach();
}

struct ForcedDrop {
  RepairHammerDurability Quality;
  int Maximum;
  float Chance;
};
// Maximum limits how many hammers of a quality are ever forced, five in total here. The order
// matters, because TryDrop stops at the first success.
constexpr ForcedDrop ForcedDrops[] = {{RepairHammerDurability::High, 1, 0.1f},
                                      {RepairHammerDurability::Middle, 1, 0.2f},
                                      {RepairHammerDurability::Low, 3, 0.25f}};

Ptr<RepairHammerData> ForceDropRepairHammer(const ForcedDrop& drop, RandomStream* rnd) {
  auto& counters = Facade::Storage->SharedStorage->Progress.RepairHammersDropped;
  // The quality's enum name is part of the saved key, so renaming a value would start its count
  // again from zero.
  auto& dropped = counters[fmt::format("hammer-durability-{}", EnumName(drop.Quality))].State;
  // Once the maximum is reached the test stops before the roll, so an exhausted entry draws
  // nothing from rnd.
  if (dropped >= drop.Maximum || !ProbabilitiesUtils::DoExperiment(drop.Chance, rnd)) return nullptr;
  dropped += 1;
  // The first hammer of the wanted quality is taken; weights play no part here, unlike in Drop.
  for (auto& hammer : RepairHammerData::GetAvailableItemsToDrop())
    if (hammer->Durability() == drop.Quality) return hammer;
  return nullptr;
}
}  // namespace

bool BreakChance::DoExperiment(std::string_view guid, RandomStream* rnd) const {
  // Every pair of hammer guid and tier name has its own window, so blows on pieces of different
  // tiers do not advance each other's count. Both parts are saved as the key and must stay stable.
  auto& window = Hero().Progress.RandomizerConstraintCollection[fmt::format("{}-{}", guid, Name)];
  window.GuaranteedCount = Guaranteed;
  window.OfCount = OutOf;
  // With the flag the first chance is the average one: 10 of 30 starts at about 0.33. Entries
  // without it start at StartProbability, which is 0 in the table below.
  window.StartProbability = CalculateStartProbability ? float(Guaranteed) / float(OutOf) : StartProbability;
  // Only a window without experiments gets the starting value; setting it later would wipe out the
  // probability reached so far.
  if (window.ExperimentsCount == 0) window.CurrentProbability = window.StartProbability;
  return window.DoExperiment(rnd);
}

std::span<const BreakChance> IRepairHammerData::BreakChances() {
  static constexpr BreakChance All[] = {{"VeryLow", 1, 20},
                                        {"Low", 5, 20},
                                        {"Middle", 5, 15},
                                        {"High", 10, 30, true},
                                        {"VeryHigh", 10, 20, true},
                                        {"ExtremelyHigh", 2, 6, true},
                                        {"AlmostGuaranteed", 1, 3, true},
                                        {"Guaranteed", 4, 5, true}};
  return All;
}

std::span<const float> IRepairHammerData::RepairValues() {
  static constexpr float All[] = {0.8f, 0.7f, 0.5f, 0.4f, 0.2f};
  return All;
}

BreakChance IRepairHammerData::GetBreakChanceForRepair(const IInventoryItem& item) const {
  const auto data = item.Data<EquipmentData>();
  // Repair does not get here for such items, since their repair value is 0 and it returns earlier.
  if (!data) return BreakChances().back();
  // Each star moves one tier up and each step of hammer quality two tiers down. For 3 stars a Low
  // hammer gives index 5, 2 breaks in 6, and a High one index 1, 5 in 20. One star with a High
  // hammer gives -1, so the lookup has to clamp.
  return GetItemClampedOrDefault(BreakChances(), data->Stars() + 2 - 2 * int(Durability()));
}

float IRepairHammerData::GetRepairValueFor(const IInventoryItem& item) const {
  const auto data = item.Data<EquipmentData>();
  if (!data) return 0;
  // Stars count from 1 and the table from 0: 3 stars read 0.5, and a hammer that adds 0.1 makes it
  // 0.6.
  const float value = GetItemClampedOrDefault(RepairValues(), data->Stars() - 1) + AddRepairValue();
  // An item without durability counts as whole, which leaves nothing to mend under the default
  // maximum of 1.
  const float durability = item.Durability() ? item.Durability()->Value() : 1;
  // The value is cut to the gap below this hammer's maximum: 0.6 on a piece at 0.7 with a maximum
  // of 1 gives 0.3. A piece already above the maximum gets 0, not a loss.
  return std::max(std::min(value, MaxRepairDurability() - durability), 0.f);
}

void IRepairHammerData::Repair(IInventoryItem& item) {
  const std::string guid = Definition().Guid().ToString();
  RandomStream rnd = PersistedRng::Take(fmt::format("{}/{}", PersistedRng::DomainRepairHammer, guid));
  const float value = GetRepairValueFor(item);
  // This must come before the break roll, so that a blow that mends nothing cannot cost a hammer
  // or advance the window.
  if (!IsAvailable() || value <= 0) return;

  // A hammer is used up only when it breaks; otherwise the same one serves for the next blow.
  if (GetBreakChanceForRepair(item).DoExperiment(guid, &rnd)) {
    ConsumeCount();
    Play(BreakSfx());
    Report("RepHam_Brk", Definition().AssetName());
  }
  if (auto durability = item.Durability()) {
    constexpr float Rounding = 1e-5f;  // a tiny remainder would cost another blow, which might break the hammer
    // With a maximum of 1, a sum of 0.999995 is stored as 1.
    const float mended = durability->Value() + value;
    *durability = Clamp01(mended > MaxRepairDurability() - Rounding ? MaxRepairDurability() : mended);
  }
  Play(RepairSfx());
  Report("RepHam_Use", Definition().AssetName());
}

std::vector<ContextButton> IRepairHammerData::ContextItems() {
  return {{ContextButtonType::Neutral, "Use", [](Ptr<IInventoryItem> hammer) { UseRequested.RaiseGuarded(hammer); }}};
}

void IRepairHammerData::DescribeHammer(Fields& f) {
  f("durability", _durability);
  f("addRepairValue", _addRepairValue);
  f("maxRepairDurability", _maxRepairDurability);
  f("repairSfxRef", _repairSfxRef);
  f("breakSfxRef", _breakSfxRef);
}

Ptr<RepairHammerData> RepairHammerData::Drop(RandomStream* rnd) {
  return BonusDrops::ByWeight(GetAvailableItemsToDrop(), rnd);
}

Ptr<RepairHammerData> RepairHammerData::TryDrop(AdditionalDropType dropType, RandomStream* rnd) {
  // Forced drops are tried first and ignore dropType. While none is used up, all three fail with
  // 0.9 * 0.8 * 0.75 = 0.54, and only then does the ordinary chance count.
  for (const ForcedDrop& forced : ForcedDrops)
    if (auto hammer = ForceDropRepairHammer(forced, rnd)) return hammer;
  return ProbabilitiesUtils::DoExperiment(GetDropChance(dropType), rnd) ? Drop(rnd) : nullptr;
}

Task<Ref<InteractablePickUp>> RepairHammerData::TryDrop(Vec3 position, Ref<Scene> scene, AdditionalDropType dropType) {
  return BonusDrops::Throw(TryDrop(dropType, nullptr), position, scene);
}

bool RepairHammerData::IsAvailable() const { return InventoryExtensions::HasItem(Hero().Inventory, *this); }
void RepairHammerData::ConsumeCount() { InventoryExtensions::RemoveItems(Hero().Inventory, *this, 1); }

StatLines RepairHammerData::GetLocalizedStats(IInventoryItem& item) const {
  return CountAnd(item, {MasterText("n-stat", MasterText("Repair Up To"), NumberText(MaxRepairDurability(), "0%"))});
}

StatLines RepairHammerData::GetSources() const {
  return {MasterText("Chests"), MasterText("Dungeons"), MasterText("Merchants"), MasterText("Mystery Shop")};
}

void RepairHammerData::Describe(Fields& f) {
  StackableItem::Describe(f);
  DescribeHammer(f);
}
