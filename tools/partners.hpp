// Finds things that a player can't use, since they need a partner in another file that isn't there.
#pragma once
#include <fmt/format.h>

#include "engine/assets/assets.hpp"
#include "engine/assets/content_check.hpp"
#include "engine/assets/content_leads.hpp"
#include "engine/land/land.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/masteries/mastery_skill_data.hpp"
#include "game/save/schema/storage.hpp"
#include "game/services/facade.hpp"

namespace Partners {
inline void CheckFountains(const ContentLeads& leads, ContentCheck& check) {
  for (auto& [guid, place] : leads.GuidsOf("ReviveFountain"))
    if (!leads.GuidsOf("ReviveFountainPoint").contains(guid))
      check.Problems.push_back(
          fmt::format("{}: the fountain {} has no ReviveFountainPoint: it is on no map, and nobody "
                      "can travel there",
                      place->File, guid.ToString()));
}

// Without a streaming volume, a square's ground is never loaded, and the hero falls where it should be.
inline void CheckSquares(const ContentLeads& leads, ContentCheck& check) {
  std::set<const AssetInfo*> streamed;
  for (auto& scene : Assets::All())
    for (auto& lead : leads.Of(*scene))
      if (lead.Class == "WorldStreamingTrigger") streamed.insert(lead.To);
  const Ptr<Land> land = Land::Current();
  if (!land) return;  // its file can't be read
  for (auto& square : land->Squares())
    if (const AssetInfo* scene = Assets::Find(square->SceneName); scene && !streamed.contains(scene))
      check.Problems.push_back(fmt::format("{}: the land's square {} has no WorldStreamingTrigger: it is never loaded",
                                           scene->File, square->SceneName));
}

// Two merchants can't share one set of orders: one of them would send the hero to the other's places, and then to the
// other merchant.
inline void CheckOrders(const ContentLeads& leads, ContentCheck& check) {
  std::map<const AssetInfo*, const AssetInfo*> sceneOf;
  for (auto& scene : Assets::All())
    for (auto& lead : leads.Of(*scene)) {
      if (scene->Object || lead.Field != "dataOrders") continue;
      if (const AssetInfo* other = sceneOf.emplace(lead.To, scene.get()).first->second; other != scene.get())
        check.Problems.push_back(fmt::format("{}: the merchant has the orders of the one in {}: {}", scene->File,
                                             other->File, lead.To->Name));
    }
}

// Each place to which a board sends the hero needs a spot where the order's chest can lie. The spot finds the board by
// its label.
inline void CheckOrderSpots(const ContentLeads& leads, ContentCheck& check) {
  const auto& places = leads.TextsOf("MerchantOrderQuestLocation.locationName");
  for (auto& entry : Assets::All()) {
    const auto board = entry->Object.As<MerchantDataOrders>();
    if (!board) continue;
    if (!std::ranges::count(entry->Labels, "merchants"))
      check.Problems.push_back(fmt::format(
          "{}: {} lacks the label \"merchants\": the chests of its orders would stay away", entry->File, entry->Name));
    for (auto& place : board->OrderLocationsOnMap())
      if (!places.contains(place))
        check.Problems.push_back(
            fmt::format("{}: {} sends the hero to \"{}\", where no OrderSpot is", entry->File, entry->Name, place));
  }
}

// If an item's card sends the hero to the shop panel, the panel has to sell the item.
inline void CheckStall(const ContentLeads& leads, ContentCheck& check) {
  // Some cards depend on the save, so an empty save is needed.
  Storage nobody(Make<SharedStorage>(SharedStorage::Id), {Make<CharacterStorage>(CharacterStorage::IdOf(0))});
  Facade::Storage = &nobody;
  std::set<const AssetInfo*> sold;
  for (auto& entry : Assets::All())
    if (entry->Type == "DonatePanelShopData")
      for (auto& lead : leads.Of(*entry)) sold.insert(lead.To);
  for (auto& entry : Assets::All()) {
    const auto item = entry->Object.As<ItemData>();
    if (!item || sold.contains(entry.get()) || !std::ranges::count(entry->Labels, "items")) continue;
    for (auto& source : item->GetSources())
      if (source.LocalizedString.Entry == "Mystery Shop")
        check.Problems.push_back(fmt::format("{}: {}'s card sends the hero to the shop panel, which doesn't sell it",
                                             entry->File, entry->Name));
  }
}

// The hero learns a node at its place in a mastery window, and the game knows only nodes with the label "masteries".
inline void CheckMasteries(const ContentLeads& leads, ContentCheck& check) {
  std::set<const AssetInfo*> placed;
  for (auto& entry : Assets::All())
    for (auto& lead : leads.Of(*entry))
      if (lead.Class == "UIMasteryTree") placed.insert(lead.To);
  for (auto& entry : Assets::All()) {
    if (!entry->Object.As<MasterySkillData>()) continue;
    const bool isLabelled = std::ranges::count(entry->Labels, "masteries") > 0;
    if (isLabelled != placed.contains(entry.get()))
      check.Problems.push_back(fmt::format("{}: {} {}", entry->File, entry->Name,
                                           isLabelled ? "has no place in the window of its tree"
                                                      : "lacks the label \"masteries\": it fits into no slot"));
  }
}

inline void Check(const ContentLeads& leads, ContentCheck& check) {
  CheckFountains(leads, check);
  CheckSquares(leads, check);
  CheckStall(leads, check);
  CheckOrders(leads, check);
  CheckOrderSpots(leads, check);
  CheckMasteries(leads, check);
}
}  // namespace Partners
