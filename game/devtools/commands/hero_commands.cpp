// Commands that print and change what the hero has: items, gold, health, experience.
#include "game/animation/character_animator.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/health/mana.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/item_data_as_inventory_item.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
// The order has to match the array in SetStat, which uses these values as indices.
enum class HeroAttribute { Vitality, Endurance, Strength, Dexterity, Intelligence };

// Asks the storage anew at each call, so the commands work on whichever character is current.
CharacterStorage& Saved() { return Facade::Storage->CurrentCharacterStorage(); }

std::vector<std::string> ListItems() {
  std::vector<std::string> names;
  for (auto& item : Facade::Items) names.push_back(item->AssetName());
  return names;
}

std::string Give(std::string item, int count) {
  Facade::RewardsReceiver->ReceiveItemRandomized(Finding::Item(item), count);
  return "gave " + item;
}

int CountOwned(std::string item) { return InventoryExtensions::GetItemsCount(Saved().Inventory, Finding::Item(item)); }

// Needs the exact name of the slot. The result points at the hero's own slot, so equipping through
// it changes what he wears.
PlayerEquipmentSlot& SlotCalled(const std::string& name) {
  const auto slots = RemoteHero::RequireHero().Equipment().HeroSlots();
  const auto found = std::ranges::find(slots, name, &PlayerEquipmentSlot::Name);
  if (found == slots.end()) throw std::invalid_argument("no slot '" + name + "': RightArm, LeftArm2, Head, Ring1, …");
  return **found;
}

// Returns an item of this kind that the hero owns but doesn't wear, or gives him a new, undamaged one.
Ptr<IInventoryItem> SpareItem(ItemData& data) {
  // Skips the records of items that are worn: if he owns two and wears one, the other is returned.
  // If all are worn, the loop ends and he gets one more.
  for (auto& record : InventoryExtensions::GetItemsFor(Saved().Inventory, &data))
    if (auto item = StoreItemAsInventoryItem::GetOrCreate(record); !*item->IsEquipped()) return item;
  return Facade::RewardsReceiver->ReceiveItemRandomized(data, 1, 1.f);
}

// With a slot, the item goes there even if it is worn elsewhere. Without one, the equipment
// chooses the place.
void PutOn(const Ptr<IInventoryItem>& item, const std::string& slot) {
  PlayerEquipment& equipment = RemoteHero::RequireHero().Equipment();
  // Compares the guids and not the pointers, so another object that stands for the same item is
  // recognised too. Empty slots are ruled out first.
  const auto isWornIn = [&](auto* one) { return one->Item() && one->Item()->Guid() == item->Guid(); };
  if (!slot.empty()) {
    equipment.Deequip(*item);  // one item is never in two slots
    SlotCalled(slot).Equip(item);
  } else if (std::ranges::none_of(equipment.HeroSlots(), isWornIn)) {
    // Reached only if no slot holds the item yet, so one that is worn already stays where it is.
    equipment.Equip(item);
  }
}

void Equip(std::string name, std::string slot) { PutOn(SpareItem(Finding::Item(name)), slot); }

// Equips a new item without the random modifiers of its rarity, which may add damage or a second element.
void EquipPlain(std::string name, std::string slot) {
  ItemData& data = Finding::Item(name);
  // A view of the bare definition, not of anything that he owns. It only serves as the pattern for
  // what he receives below.
  const auto plain = Make<ItemDataAsInventoryItem>(&data);
  // Has to come before Receive, so that the pattern carries its base modifiers when it is handed
  // over.
  data.InitializeBaseModifiers(*plain, nullptr);
  // What he wears is the item that Receive returns, not the pattern. at(0) throws if nothing was
  // received.
  PutOn(Facade::RewardsReceiver->Receive(*plain).at(0), slot);
}

// Equipping null is how a slot is emptied.
void Unequip(std::string slot) { SlotCalled(slot).Equip(nullptr); }

std::vector<std::string> Items() {
  std::vector<std::string> owned;
  // Walks through all items of the game, so the list follows their order and not that of the
  // inventory. A count of 0 is skipped.
  for (auto& item : Facade::Items)
    if (int count = InventoryExtensions::GetItemsCount(Saved().Inventory, *item))
      owned.push_back(fmt::format("{} x{}", item->AssetName(), count));
  return owned;
}

std::vector<std::string> Worn() {
  std::vector<std::string> worn;
  // Empty slots have no data and are left out.
  for (auto* slot : RemoteHero::RequireHero().Equipment().HeroSlots())
    if (slot->Data()) worn.push_back(fmt::format("{} in {}", slot->Data()->AssetName(), slot->Name));
  return worn;
}

void SetStat(HeroAttribute attribute, int points) {
  Stats& stats = Saved().Progress.Player.Stats;
  // Pointers, so that the change reaches the saved stats and not a copy. They stand in the order
  // of HeroAttribute: Strength is 2 and finds the third entry.
  const std::array all{&stats.Vitality, &stats.Endurance, &stats.Strength, &stats.Dexterity, &stats.Intelligence};
  // Sets the points to this number and doesn't add to them. at() throws for an index beyond the
  // five.
  all.at(size_t(attribute))->Points = points;
}

int HitPoints() { return Facade::Player->Health()->Value(); }  // works for a dead hero, too
void SetHitPoints(int value) { RemoteHero::RequireHero().Health()->SetValue(value); }
bool God() { return RemoteHero::RequireHero().Health()->IsImmortal(); }
void SetGod(bool on) { RemoteHero::RequireHero().Health()->SetImmortal(on); }
// Prints whole numbers only, as the amount is converted by ToWhole. The setter replaces the
// amount, and doesn't add to it.
int64_t Gold() { return Saved().Wallet[CurrencyType::Gold].Amount.Value().ToWhole(); }
void SetGold(int64_t gold) { Saved().Wallet[CurrencyType::Gold].Amount = gold; }
int64_t Crystals() { return Saved().Wallet[CurrencyType::Crystal].Amount.Value().ToWhole(); }
void SetCrystals(int64_t crystals) { Saved().Wallet[CurrencyType::Crystal].Amount = crystals; }
int Experience() { return Saved().Progress.Player.Level.Experience; }
// Changes the experience alone and leaves the ascensions as they are. SetLevel sets both.
void SetExperience(int experience) { Saved().Progress.Player.Level.Experience = experience; }
int Level() { return Saved().Progress.Player.Level.Level(); }
void SetLevel(int level) {
  ExperienceLevel& saved = Saved().Progress.Player.Level;
  // Each ascension opens ten more levels: 1 to 10 need none, 11 to 20 need one, and 25 gives 24 /
  // 10 = 2.
  saved.AscendingLevel = (level - 1) / 10;
  // Calculated on the same object after its ascensions are set, so keep this order.
  saved.Experience = saved.CalculateExperience(level);
}
int MaxHitPoints() { return RemoteHero::RequireHero().Health()->MaxValue(); }
int StaminaPoints() { return RemoteHero::RequireHero().Stamina().Value(); }
void SetStaminaPoints(int value) {  // also delays regeneration, as spending stamina does
  Stamina& stamina = RemoteHero::RequireHero().Stamina();
  // The value is set first and the delay started after it, so regeneration doesn't begin right
  // away to change the new value.
  stamina.SetValue(value);
  stamina.DelayRegeneration();
}
int ManaPoints() { return RemoteHero::RequireHero().ManaPool().Value(); }
void SetManaPoints(int value) { RemoteHero::RequireHero().ManaPool().SetValue(value); }
Vec3 HeroPosition() { return RemoteHero::RequireHero().Tf().Position(); }
std::string HeroAnimation(int layer) {
  return std::string(RemoteHero::RequireHero().Animator()->GetCurrentAnimation(layer).Text());
}
int Deaths() { return Saved().Progress.Player.TotalDeathsCount; }
void Kill() { RemoteHero::RequireHero().Health()->Kill(); }
}  // namespace

// Other commands refer to this one as "list-items" to offer values for their <item>, and so does
// the error of Finding::Item. Renaming it means changing those texts too.
DEBUG_COMMAND(&ListItems, {.Description = "Print the names of all items of the game"});
DEBUG_COMMAND(&Give,
              {.Description = "Give the hero an <item>, or <count> of what stacks",
               .Options = {{.Name = "item", .DynamicValuesProviderCommandNames = {"list-items"}}, {"count", "1"}}});
DEBUG_COMMAND(&Items, {.Prefix = "hero", .Description = "Print what he owns"});
DEBUG_COMMAND(&Worn, {.Prefix = "hero", .Description = "Print what he wears and holds"});
DEBUG_COMMAND(&SetStat, {.Prefix = "hero",
                         .Description = "Set the <points> of an <attribute>",
                         .Options = {{"attribute"}, {"points"}}});
DEBUG_COMMAND(&Deaths, {.Prefix = "hero", .Description = "Print how often he has died"});
DEBUG_COMMAND(&Kill, {.Prefix = "hero", .Description = "Let him die"});
// A property joins a getter and a setter under one name, so the same word prints the value or
// changes it. The getter and the setter differ in how they reach the hero: only the setter uses
// RequireHero.
DEBUG_PROPERTY(&HitPoints, &SetHitPoints, {.Prefix = "hero", .Name = "health"});
DEBUG_PROPERTY(&God, &SetGod, {.Prefix = "hero", .Description = "Whether he can't die"});
DEBUG_PROPERTY(&Gold, &SetGold, {.Prefix = "hero"});
DEBUG_PROPERTY(&Crystals, &SetCrystals, {.Prefix = "hero"});
DEBUG_PROPERTY(&Experience, &SetExperience, {.Prefix = "hero"});
DEBUG_PROPERTY(&Level, &SetLevel, {.Prefix = "hero", .Description = "With the ascensions that it needs"});
DEBUG_PROPERTY(&StaminaPoints, &SetStaminaPoints, {.Prefix = "hero", .Name = "stamina"});
DEBUG_PROPERTY(&ManaPoints, &SetManaPoints, {.Prefix = "hero", .Name = "mana"});
DEBUG_COMMAND(&MaxHitPoints, {.Prefix = "hero", .Name = "max-health"});
DEBUG_COMMAND(&HeroPosition, {.Prefix = "hero", .Name = "position"});
DEBUG_COMMAND(&HeroAnimation, {.Prefix = "hero",
                               .Name = "animation",
                               .Description = "Print what he plays on a <layer>",
                               .Options = {{"layer", "0"}}});
DEBUG_COMMAND(&CountOwned, {.Prefix = "hero",
                            .Name = "has",
                            .Description = "Print how many he owns of an <item>",
                            .Options = {{"item"}}});
// An empty slot name lets PutOn leave the choice to the equipment.
DEBUG_COMMAND(&Equip,
              {.Prefix = "hero",
               .Description = "Let him wear an <item>, which he gets if need be, in its own <slot> or the one named",
               .Options = {{.Name = "item", .DynamicValuesProviderCommandNames = {"list-items"}}, {"slot", ""}}});
DEBUG_COMMAND(&EquipPlain, {.Prefix = "hero",
                            .Description = "Like hero.equip, but with a new <item> that has no modifiers",
                            .Options = {{"item"}, {"slot", ""}}});
DEBUG_COMMAND(&Unequip, {.Prefix = "hero", .Description = "Empty a <slot>", .Options = {{"slot"}}});
