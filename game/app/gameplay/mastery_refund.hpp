// Gives back the points that heroes of older saves have put into mastery nodes that can't be learned any more.
#pragma once
#include <span>
#include <string>
#include <string_view>

#include "engine/core/ref.hpp"

struct CharacterStorage;

namespace MasteryRefund {
struct Letter {
  std::string_view TitleKey, BodyKey;  // in the table "Master"; the body shows the points as {0}
};

// Mails the hero the points that he has spent on these nodes, given by their GUIDs, and then resets the nodes to level
// 0. If the mail can't be sent, the nodes keep their levels. Returns the number of points, which is 0 for a second
// call.
int Run(CharacterStorage& hero, std::string_view tree, std::span<const std::string> nodes, const Letter& letter);
}  // namespace MasteryRefund

// Refunds the single summoning node of older saves. Zombies and skeletons have nodes of their own now.
namespace LegacySummonAbilityRefund {
inline constexpr std::string_view TitleKey = "mail-legacy-summon-refund-title",
                                  BodyKey = "mail-legacy-summon-refund-body";
int Run(Ref<CharacterStorage> hero, const std::string& skillGuid);
}  // namespace LegacySummonAbilityRefund

// Refunds the perfect block, which can't be learned any more, and removes it from the skill slots.
namespace LegacyPerfectBlockRefund {
inline constexpr std::string_view TitleKey = "mail-perfect-block-refund-title",
                                  BodyKey = "mail-perfect-block-refund-body";
int Run(Ref<CharacterStorage> hero, std::string_view skillGuid, std::span<const std::string> nodeGuids);
}  // namespace LegacyPerfectBlockRefund
