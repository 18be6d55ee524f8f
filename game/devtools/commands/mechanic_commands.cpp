// A command that prints the hero's powers.
#include "game/devtools/debug_command.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

namespace {
// Builds the text for the hero's unique mechanics out of three sources: the list of mechanics,
// their cooldowns and the counters. Counters are kept by key for all mechanics together, so this
// helper picks those whose Source is the given mechanic, compared by identity. Mechanics calls it
// once for each line and adds the result at the end, where an empty string means no pips.
std::string PipsOf(const PlayerUniqueMechanics& mechanics, const UniqueMechanic& mechanic) {
  std::string text;
  for (const auto& [key, counter] : mechanics.Counters.All())
    if (counter.Source == Ref<const IUniqueMechanic>(&mechanic))
      text += fmt::format(", {} {}/{}{}", key, counter.Current, counter.Max, counter.IsHighlighted ? " glowing" : "");
  return text;
}

// One line for each power: "x2" if two items have it, "ready" or "cooldown 40%", and its pips.
std::string Mechanics() {
  const PlayerUniqueMechanics& mechanics = Facade::Player->UniqueMechanics();
  std::string text;
  for (size_t i = 0; i < mechanics.All().size(); ++i) {
    const Ptr<UniqueMechanic>& mechanic = mechanics.All()[i];
    // The list holds a mechanic once per user. In A, B, A the third entry is first found at
    // position 0 and not 2, so it is skipped; the count below has already given A its "x2".
    if (std::ranges::find(mechanics.All(), mechanic) != mechanics.All().begin() + ptrdiff_t(i)) continue;
    const auto users = std::ranges::count(mechanics.All(), mechanic);
    const bool isResting = mechanics.Cooldowns.IsActive(mechanic);
    text += fmt::format(
        "{}{}{}: {}{}", text.empty() ? "" : "\n", mechanic->AssetName(), users > 1 ? fmt::format(" x{}", users) : "",
        isResting ? fmt::format("cooldown {:.0f}%", mechanics.Cooldowns.Progress(mechanic) * 100) : "ready",
        PipsOf(mechanics, *mechanic));
  }
  return text.empty() ? "none" : text;
}
DEBUG_COMMAND(&Mechanics, {.Prefix = "hero", .Description = "Print his powers with their cooldowns and pips"});
}  // namespace
