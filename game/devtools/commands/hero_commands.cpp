// Commands that give, take and tell what the hero has.
#include "game/combat/health/health.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/remote/remote_hero.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/inventory/inventory_extensions.hpp"
#include "game/items/rewards_receiver_interface.hpp"
#include "game/items/views/i_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
enum class HeroAttribute { Vitality, Endurance, Strength, Dexterity, Intelligence };

CharacterStorage& Saved() { return Facade::Storage->CurrentCharacterStorage(); }

std::vector<std::string> ListItems() {
  std::vector<std::string> names;
  for (auto& item : Facade::Items) names.push_back(item->AssetName());
  return names;
}

std::string Give(std::string item, int count) {
  auto found = std::ranges::find(Facade::Items, item, [](auto& one) { return one->AssetName(); });
  if (found == Facade::Items.end()) throw std::invalid_argument("no item '" + item + "': 'list-items' prints them");
  Facade::RewardsReceiver->ReceiveItemRandomized(**found, count);
  return "gave " + item;
}

std::vector<std::string> Items() {
  std::vector<std::string> owned;
  for (auto& item : Facade::Items)
    if (int count = InventoryExtensions::GetItemsCount(Saved().Inventory, *item))
      owned.push_back(fmt::format("{} x{}", item->AssetName(), count));
  return owned;
}

std::vector<std::string> Worn() {
  std::vector<std::string> worn;
  for (auto* slot : RemoteHero::RequireHero().Equipment().HeroSlots())
    if (slot->Data()) worn.push_back(fmt::format("{} in {}", slot->Data()->AssetName(), slot->Name));
  return worn;
}

void SetStat(HeroAttribute attribute, int points) {
  Stats& stats = Saved().Progress.Player.Stats;
  const std::array all{&stats.Vitality, &stats.Endurance, &stats.Strength, &stats.Dexterity, &stats.Intelligence};
  all.at(size_t(attribute))->Points = points;
}

int HitPoints() { return RemoteHero::RequireHero().Health()->Value(); }
void SetHitPoints(int value) { RemoteHero::RequireHero().Health()->SetValue(value); }
bool God() { return RemoteHero::RequireHero().Health()->IsImmortal(); }
void SetGod(bool on) { RemoteHero::RequireHero().Health()->SetImmortal(on); }
int64_t Gold() { return Saved().Wallet[CurrencyType::Gold].Amount.Value().ToWhole(); }
void SetGold(int64_t gold) { Saved().Wallet[CurrencyType::Gold].Amount = gold; }
int Experience() { return Saved().Progress.Player.Level.Experience; }
void SetExperience(int experience) { Saved().Progress.Player.Level.Experience = experience; }
int Deaths() { return Saved().Progress.Player.TotalDeathsCount; }
void Kill() { RemoteHero::RequireHero().Health()->Kill(); }
}  // namespace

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
DEBUG_PROPERTY(&HitPoints, &SetHitPoints, {.Prefix = "hero", .Name = "health"});
DEBUG_PROPERTY(&God, &SetGod, {.Prefix = "hero", .Description = "Whether he can't die"});
DEBUG_PROPERTY(&Gold, &SetGold, {.Prefix = "hero"});
DEBUG_PROPERTY(&Experience, &SetExperience, {.Prefix = "hero"});
