/*
 * Turns the number of copies of a schema into what they are worth, and handles the drops, prices
 * and texts of schemas. ResearchOf picks one row of ByCopies by the count of the stack. The
 * resources needed, the extra modifiers and the gains shown to the player all come from that row,
 * so they agree with each other. For a new piece of equipment, SetupCraftingGrade sets the tags,
 * then adds the modifiers from research, then those for the work.
 */
#include "game/items/crafting/crafting_schema_data.hpp"

#include <cmath>

#include "engine/data/checker.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/items/crafting/crafting_modifiers_provider.hpp"
#include "game/items/definitions/item_rarity.hpp"
#include "game/items/equipment/equipment_data.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/save/schema/storage.hpp"

REGISTER_TYPE(CraftingSchemaData);

namespace {
struct Research {
  float ResourcesScaler, FirstExtraChance, SecondExtraChance;
};
// Looked up by the count minus one: 3 copies use the third row, so resources are scaled by 0.9 and
// the first extra modifier has a chance of 5%. There are five rows, as many as
// _maxResearchProgress has by default. ResearchOf does not read that field, so a change to one
// needs a look at the other.
constexpr Research ByCopies[] = {{1, 0, 0}, {0.95f, 0, 0}, {0.9f, 0.05f, 0}, {0.8f, 0.25f, 0}, {0.8f, 1, 0.25f}};

// An item without a count is treated as 0 copies.
int CopiesOf(const IInventoryItem& item) { return item.Count() ? item.Count()->Value() : 0; }
Research ResearchOf(const IInventoryItem& item) { return GetItemClampedOrDefault(ByCopies, CopiesOf(item) - 1); }

// Each of the two chances needs a free modifier slot of its own. A random number is drawn even for a chance of 0.
void AddResearchedModifiers(const Research& research, IInventoryItem& crafted, RandomStream* rnd) {
  const auto rarity = crafted.Data()->Rarity();
  if (!rarity) return;
  int freeSlots = RoundToInt(rarity->AvailableModifiersSlotsCount().MaxValue) - crafted.Modifiers()->Count();
  for (const float chance : {research.FirstExtraChance, research.SecondExtraChance}) {
    // Each pass uses up a slot, whether or not its chance succeeds. With 1 free slot the first
    // chance is tried and the second is skipped, even if the first has failed.
    if (freeSlots-- < 1 || !ProbabilitiesUtils::DoExperiment(chance, rnd)) continue;
    const auto slot = rarity->GetModifier(rnd, ModifierRating::Positive, {}, true);
    if (slot.Modifier) slot.Modifier->InitializeNewModifier(crafted, rnd, slot.RandomRemap);
  }
}
}  // namespace

// Finding a schema

std::vector<Ptr<CraftingSchemaData>> CraftingSchemaData::GetAvailableItemsToDrop(std::optional<int> playerLevel) {
  return BonusDrops::AllAt<CraftingSchemaData>(playerLevel);
}

Ptr<CraftingSchemaData> CraftingSchemaData::Drop(std::optional<int> playerLevel, RandomStream* rnd) {
  return RandomOrDefault(GetAvailableItemsToDrop(playerLevel), rnd);
}

Ptr<CraftingSchemaData> CraftingSchemaData::TryDrop(AdditionalDropType dropType, std::optional<int> playerLevel,
                                                    RandomStream* rnd) {
  constexpr int EasyDrops = 3;
  constexpr double EasyChance = 0.25;
  auto& easyDropped = Facade::Storage->SharedStorage->Progress.CraftingSchemaDropped;
  // If this roll fails or no schema is found, the ordinary chance below is still tried. With an
  // ordinary chance of 4%, for example, a try succeeds in 25% + 75% * 4% = 28% of cases, as long
  // as there are schemas to drop.
  if (easyDropped < EasyDrops && ProbabilitiesUtils::DoExperiment(EasyChance, rnd)) {
    easyDropped += 1;
    if (auto schema = Drop(playerLevel, rnd)) return schema;
  }
  return ProbabilitiesUtils::DoExperiment(GetDropChance(dropType), rnd) ? Drop(playerLevel, rnd) : nullptr;
}

Task<Ref<InteractablePickUp>> CraftingSchemaData::TryDrop(Vec3 position, Ref<Scene> scene,
                                                          AdditionalDropType dropType) {
  return BonusDrops::Throw(TryDrop(dropType, std::nullopt, nullptr), position, scene);
}

// Using a schema

CurrencyAmount CraftingSchemaData::Price() const {
  // The index is the stars minus one: a result with 3 stars costs 1500.
  static constexpr int ByStars[] = {200, 500, 1500, 2500, 5000};
  return {CurrencyType::Gold, GetItemClampedOrDefault(ByStars, ResultRarity() - 1)};
}

float CraftingSchemaData::GetRequiredResourcesScaler(const IInventoryItem& item) {
  return ResearchOf(item).ResourcesScaler;
}

float CraftingSchemaData::GetFirstExtraModifierChance(const IInventoryItem& item) {
  return ResearchOf(item).FirstExtraChance;
}

float CraftingSchemaData::GetSecondExtraModifierChance(const IInventoryItem& item) {
  return ResearchOf(item).SecondExtraChance;
}

std::vector<ResourceCount> CraftingSchemaData::GetRequiredResources(const IInventoryItem& item) const {
  const float scaler = GetRequiredResourcesScaler(item);
  // A copy, because _requiredResources must keep the unscaled amounts.
  std::vector<ResourceCount> required = _requiredResources;
  // Rounding up keeps a small need from vanishing. With 4 copies, 7 units become 5.6 and so 6,
  // while 1 unit stays 1.
  for (auto& each : required) each.Count = int(std::ceil(scaler * float(each.Count)));
  return required;
}

void CraftingSchemaData::SetupCraftingGrade(const IInventoryItem& schemaItem, IInventoryItem& craftedItem,
                                            float craftingGrade, RandomStream* rnd) const {
  // Anything but equipment is left without tags and modifiers.
  if (!craftedItem.Data<EquipmentData>()) return;
  const auto schema = schemaItem.Data<CraftingSchemaData>();
  craftedItem.SetTag(InventoryItemTags::CraftedFromSchemaGuid, schema ? schema->Guid().ToString() : "");
  if (const auto quest = schemaItem.TryGetTag(InventoryItemTags::QuestGuid))
    craftedItem.SetTag(InventoryItemTags::QuestGuid, quest->Value());

  // AddResearchedModifiers uses Modifiers() unchecked, so a piece without them has to leave here.
  // It keeps its tags.
  if (!craftedItem.Modifiers()) return;
  // Research goes first, so that its free slots are counted before ApplyGrade adds modifiers. Both
  // draw from the same stream, so their order also affects the random results.
  AddResearchedModifiers(ResearchOf(schemaItem), craftedItem, rnd);
  Facade::CraftingModifiersProvider->ApplyGrade(craftedItem, craftingGrade, rnd);
}

// The texts of a schema

std::optional<LocString> CraftingSchemaData::ComposeName(const IInventoryItem&) const {
  return LocString("Items", "schema-of", _result->Name());
}

StatLines CraftingSchemaData::GetLocalizedStats(IInventoryItem& item) const {
  const bool isForSale = item.Price().has_value();  // then the count is the merchant's, not the hero's research
  return CountAnd(item, isForSale || _maxResearchProgress < 2 ? StatLines() : ResearchLines(item));
}

StatLines CraftingSchemaData::ResearchLines(const IInventoryItem& item) const {
  const int copies = CopiesOf(item);
  StatLines lines{MasterText("Research Progress", copies, _maxResearchProgress),
                  MasterText("item-desc-tooltip", MasterText("Research Progress Hint", copies, _maxResearchProgress))};
  if (copies >= _maxResearchProgress)
    lines.push_back(MasterText("item-desc-tooltip", MasterText("Crafting Max Research")));

  // A gain of 0 gets no line. With 4 copies, the resources show 20% and the first modifier 25%,
  // while the second, still at 0, is left out.
  auto addGain = [&](std::string_view entry, std::string sign, float share) {
    if (share > 0) lines.push_back(MasterText("n-stat-positive", MasterText(entry), sign + NumberText(share, "0%")));
  };
  const Research research = ResearchOf(item);
  addGain("Crafting Resource Reduction Percentage", "-", 1 - research.ResourcesScaler);
  addGain("Crafting Chance To Add First Positive Modifier", "+", research.FirstExtraChance);
  addGain("Crafting Chance To Add Second Positive Modifier", "+", research.SecondExtraChance);
  return lines;
}

StatLines CraftingSchemaData::GetSources() const {
  return {MasterText("Chests"), MasterText("Dungeons"), MasterText("Merchants")};
}

void CraftingSchemaData::Describe(Fields& f) {
  StackableItem::Describe(f);
  f("maxResearchProgress", _maxResearchProgress);
  f("overrideDifficultyLevel", _overrideDifficultyLevel);
  f("result", _result, Fill::Required);
  f("requiredResources", _requiredResources);
}

void CraftingSchemaData::Validate(Checker& check) const {
  StackableItem::Validate(check);
  // A missing override passes as 1, since CraftingLevels then uses the stars of the result.
  check.Expect(_overrideDifficultyLevel.value_or(1) >= 1, "has an overrideDifficultyLevel below 1");
  // Looks only at the direct ingredients, not at what those are made from.
  check.Expect(std::ranges::find(_requiredResources, _result, &ResourceCount::Resource) == _requiredResources.end(),
               "needs what it makes");
}
