// Things that a player can use only together with another, which stands in another file.
#pragma once
#include <fmt/format.h>

#include "engine/assets/assets.hpp"
#include "engine/assets/content_check.hpp"
#include "engine/assets/content_leads.hpp"

namespace Partners {
inline void CheckFountains(const ContentLeads& leads, ContentCheck& check) {
  for (auto& [guid, place] : leads.GuidsOf("ReviveFountain"))
    if (!leads.GuidsOf("ReviveFountainPoint").contains(guid))
      check.Problems.push_back(
          fmt::format("{}: the fountain {} has no ReviveFountainPoint: it is on no map, and nobody "
                      "can travel there",
                      place->File, guid.ToString()));
}

// Whoever inherits another's orders sends the hero to the other's places, and back to him.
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

inline void Check(const ContentLeads& leads, ContentCheck& check) {
  CheckFountains(leads, check);
  CheckOrders(leads, check);
}
}  // namespace Partners
