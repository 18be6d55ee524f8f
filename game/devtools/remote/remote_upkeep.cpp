// Commands for what a player does between fights: collect loot, place attribute points and wear the better equipment.
#include <map>

#include "game/core/collection_extensions.hpp"
#include "game/devtools/commands/finding.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/devtools/members/converters.hpp"
#include "game/devtools/remote/remote_commands.hpp"
#include "game/economy/chests/loot_chest.hpp"
#include "game/economy/chests/world_sources.hpp"
#include "game/items/equipment/armour_data.hpp"
#include "game/items/pickups/interactable_pick_up.hpp"
#include "game/items/views/store_item_as_inventory_item.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace {
constexpr double SecondsToReachAFind = 25, SecondsToThrowLoot = 4;
constexpr int MostReturns = 3;  // how often he comes back after a death

// Middle stays where the hero stood at the start, so the area doesn't drift along with him from
// find to find. Tried holds what Next has handed out, whether he got it or not.
struct Search {
  Vec3 Middle;
  float Metres;
  std::vector<Ref<IInteractable>> Tried;

  // Returns the first match in the order of Finding::All and compares no distances itself. The
  // radius is measured from Middle, not from the hero.
  template <class T> Ref<IInteractable> Nearest() const {
    for (const auto& one : Finding::All<T>(""))
      if (one->CanInteract() && Distance(one->Tf().Position(), Middle) < Metres && !Contains(Tried, one)) return &*one;
    return nullptr;
  }
  // Goes by kind first: a chest comes up only when no pick-up is left, and dropped currency last
  // of all. The find is marked as tried before he sets out, so one that he can't reach isn't
  // offered again and Gather can move on.
  Ref<IInteractable> Next() {
    Ref<IInteractable> find = Nearest<InteractablePickUp>();
    if (!find) find = Nearest<LootChest>();
    if (!find) find = Nearest<DropItem>();
    if (!find) find = Nearest<DropCurrency>();
    if (find) Tried.push_back(find);
    return find;
  }
};

// Searches again after each find, since chests throw out their loot. If the hero dies, he comes back for the rest.
Task<std::string> Gather(float metres) {
  RemoteCommands& bridge = *RemoteCommands::Instance;
  Search search{RemoteHero::RequireHero().Tf().Position(), metres, {}};
  int taken = 0, deaths = 0;
  while (const auto find = search.Next()) {
    // Asked before he goes, because the find may be gone once he has used it.
    const bool isChest = bool(find.As<LootChest>());
    try {
      co_await bridge.Hero.TravelAsync(&find->transform(), RemoteHero::WithinSwordsReach, SecondsToReachAFind);
      if (find) co_await bridge.Hero.UseAsync(find, "", SecondsToReachAFind);
      if (isChest) co_await Wait::Seconds(SecondsToThrowLoot, {}, Clock::Real);
      ++taken;
    } catch (const std::exception& error) { Log::Info("[Remote] left a find: {}", error.what()); }
    if (!RemoteHero::IsDead()) continue;
    co_await bridge.SettleNowAsync();
    if (++deaths > MostReturns) break;
    // Offers the find during which he died once more. After the fourth death the loop has ended
    // before this line, so that find still counts in the total.
    search.Tried.pop_back();
    co_await bridge.DoAsync("travel " + ConvertToString(search.Middle));
  }
  const std::string finds = fmt::format("took {} of {}", taken, search.Tried.size());
  co_return deaths > 0 ? fmt::format("{}, died {}x", finds, deaths) : finds;
}

// Places the free points on the named attributes in turn.
std::string PlacePoints(std::string attributes) {
  Stats& stats = Facade::Storage->CurrentCharacterStorage().Progress.Player.Stats;
  const std::map<std::string_view, StatPoints*> known{{"vitality", &stats.Vitality},
                                                      {"endurance", &stats.Endurance},
                                                      {"strength", &stats.Strength},
                                                      {"dexterity", &stats.Dexterity},
                                                      {"intelligence", &stats.Intelligence}};
  std::vector<StatPoints*> wanted;
  // An unknown word makes at() throw here, before any point has been placed. Two blanks in a row
  // do the same, as they yield an empty word.
  for (const auto word : std::views::split(attributes, ' ')) wanted.push_back(known.at(std::string_view(word)));
  const int points = stats.FreePoints;
  // Deals the points out like cards: 5 points on "vitality strength" go to vitality for placed 0,
  // 2 and 4 and to strength for 1 and 3, so 3 and 2.
  for (int placed = 0; placed < points; ++placed) wanted[placed % wanted.size()]->Points += 1;
  stats.FreePoints = 0;
  RemoteHero::RequireHero().Stats().ApplyStats();
  return fmt::format("placed {}", points);
}

// Cuts each value to a whole number before adding: 10.6 and 5.7 give 15, not 16.
int SumOf(const std::vector<DamagePair>& pairs) {
  return std::accumulate(pairs.begin(), pairs.end(), 0, [](int sum, auto& pair) { return sum + int(pair.Value); });
}

// A number for comparing items of the same kind: a blade with a blade, a full flask with an empty one.
int WorthOf(const Ptr<IInventoryItem>& item) {
  // The factor keeps two decimals through the cut to int: 0.75 gives 75 and 0.5 gives 50, where
  // both would be 0 without it.
  if (item->ItemCategory().Is(ItemCategory::Potion)) return int(100 * item->Capacity()->Value());
  if (const auto armour = item->Data<ArmourData>()) return SumOf(armour->CalculateModifiedArmour(item));
  const auto weapon = item->Data<WeaponData>();
  // Zero keeps such an item from being put on, since WearTheBetter demands more than the worn
  // item's worth and counts an empty slot as 0.
  if (!weapon || weapon->IsRanged() || weapon->IsThoHandedOnly()) return 0;
  return weapon->IsShield() ? int(100 * weapon->BaseBlockingDamageReduction())
                            : SumOf(weapon->GetDamageReducedByDurability(item));
}

// A weapon goes by its data, the rest by category. Null means that the item has no slot here, and
// WearTheBetter passes it over.
PlayerEquipmentSlot* SlotFor(PlayerEquipment& equipment, const IInventoryItem& item) {
  if (const auto weapon = item.Data<WeaponData>())
    return weapon->IsShield() ? &equipment.LeftArm() : &equipment.RightArm();
  const std::pair<ItemCategory, PlayerEquipmentSlot*> slots[]{{ItemCategory::Potion, &equipment.Potion()},
                                                              {ItemCategory::Helmet, &equipment.Head()},
                                                              {ItemCategory::Body, &equipment.Body()},
                                                              {ItemCategory::Gloves, &equipment.Gloves()},
                                                              {ItemCategory::Boots, &equipment.Boots()}};
  for (auto [category, slot] : slots)
    if (item.ItemCategory().Is(category)) return slot;
  return nullptr;
}

// Goes through the stored items once and compares with what is worn at that moment, so a slot may
// change more than once: with 8 worn and 10, 14 and 12 in store, he puts on 10, then 14, and
// leaves 12. The answer names both.
std::string WearTheBetter() {
  PlayerEquipment& equipment = RemoteHero::RequireHero().Equipment();
  std::string changes;
  for (auto& record : Facade::Storage->CurrentCharacterStorage().Inventory.Equipment.Items()) {
    const auto item = StoreItemAsInventoryItem::GetOrCreate(&record);
    PlayerEquipmentSlot* slot = SlotFor(equipment, *item);
    // A tie keeps what he wears, so equal items aren't swapped to and fro.
    if (!slot || WorthOf(item) <= (slot->Data() ? WorthOf(slot->Item()) : 0)) continue;
    slot->Equip(item);
    changes += item->Data()->AssetName() + " ";
  }
  return changes.empty() ? "he has nothing better" : "he puts on " + changes;
}

DEBUG_COMMAND(&Gather, {.Description = "Take what lies, grows or stands in chests within <metres>",
                        .Options = {{"metres", "20"}}});
DEBUG_COMMAND(&PlacePoints, {.Prefix = "hero",
                             .Description = "Place his free points on <attributes> in turn: vitality strength",
                             .Options = {{.Name = "attributes", .TakesTheRest = true}}});
DEBUG_COMMAND(&WearTheBetter,
              {.Prefix = "hero", .Description = "Let him put on what he owns and what beats that which he wears"});
}  // namespace
