// Gives back the points that heroes of older saves have put into mastery nodes that are no more.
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

// Sends the hero a letter with the points of these nodes, by their GUIDs, and clears the nodes: both, or neither if
// that fails. Gives the number of points. A second call finds none.
int Run(CharacterStorage& hero, std::string_view tree, std::span<const std::string> nodes, const Letter& letter);
}  // namespace MasteryRefund

// The node that was there before zombies and skeletons had nodes of their own.
namespace LegacySummonAbilityRefund {
inline constexpr std::string_view TitleKey = "mail-legacy-summon-refund-title",
                                  BodyKey = "mail-legacy-summon-refund-body";
int Run(Ref<CharacterStorage> hero, const std::string& skillGuid);
}  // namespace LegacySummonAbilityRefund

// The perfect block, which nobody can learn any more. It also leaves the slots for skills.
namespace LegacyPerfectBlockRefund {
inline constexpr std::string_view TitleKey = "mail-perfect-block-refund-title",
                                  BodyKey = "mail-perfect-block-refund-body";
int Run(Ref<CharacterStorage> hero, std::string_view skillGuid, std::span<const std::string> nodeGuids);
}  // namespace LegacyPerfectBlockRefund
