// Console commands that list the world's rope bridges, and take the hero to one.
#include "game/devtools/debug_command.hpp"

#if DEVTOOLS
#include "engine/scene/scene.hpp"
#include "game/world/ropes/rope_bridge.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

namespace RopeBridgePlaces {
namespace {
// Name is what the user types, and Scene is compared with the name of the loaded scene.
struct Place {
  std::string_view Name, Scene;
  Vec3 Position;  // on firm ground at one end
};

// Scene must match letter for letter, or the bridge is listed as not loaded. Names must differ,
// because Go takes the first match.
constexpr Place All[] = {
    {"bridge-to-quarry", "BridgeToQuarry", {-88, 8.6f, 160}},
    {"village-broken-bridge", "Bridge", {24, 7.1f, 96}},
    {"mines-3", "Mines-3-01", {-166, 8.1f, 228}},
    {"valley-of-echoes", "ValleyOfEchoes-Bridge", {160, 16.1f, 221}},
    {"valley-of-echoes-middle", "ValleyOfEchoes-Bridge-InMiddle", {153, 21.1f, 284}},
    {"canyon-1", "Canyon-Bridge-1", {-25, 31.1f, 360}},
    {"canyon-2", "Canyon-Bridge-2", {90, 37.6f, 396}},
    {"canyon-cave-1", "Canion-Cave-Bridge-1", {9, 32.1f, 360}},
    {"canyon-cave-2", "Canion-Cave-Bridge-2", {39, 32.1f, 352}},
};

// Looks through the enabled bridges only, so a disabled one also counts as not loaded. If a scene
// has several, the first one is described.
std::string StatusOf(const Place& place) {
  for (auto bridge : RopeBridge::Instances()) {
    if (bridge->Object().InScene()->Name() != place.Scene) continue;
    const RopeBridgeDeck& deck = bridge->Deck();
    // With the default settings, a span of 28.6 m shows x2.00 sag and 0.64 Hz.
    return fmt::format("loaded, span {:.1f} m (x{:.2f} sag, {:.2f} Hz), hero {}, units on it {}", deck.SpanLength(),
                       deck.LengthScale(), deck.Frequency(), bridge->IsHeroOn() ? "on it" : "off", bridge->UnitsOn());
  }
  return "not loaded";
}

std::vector<std::string> List() {
  std::vector<std::string> lines;
  for (const Place& place : All) {
    const Vec3 at = place.Position;
    lines.push_back(
        fmt::format("{}: {} ({:.2f}, {:.2f}, {:.2f}) {}", place.Name, place.Scene, at.X, at.Y, at.Z, StatusOf(place)));
  }
  return lines;
}

std::vector<std::string> Names() {
  std::vector<std::string> names;
  for (const Place& place : All) names.emplace_back(place.Name);
  return names;
}

// This isn't a coroutine: an unknown name throws at once, before there is a task. The place is in
// a constant table, so its address stays valid during the search and after it.
Task<> Go(std::string bridge) {
  const auto place = std::ranges::find(All, bridge, &Place::Name);
  if (place == std::end(All)) throw std::invalid_argument("No rope bridge '" + bridge + "', see rope-bridges");
  return DebugTeleportPoint::Teleport(place->Position);
}
}  // namespace

DEBUG_COMMAND(&List, {.Name = "rope-bridges", .Description = "List the rope bridges, and who is on them"});
// Supplies the values for the option of rope-bridges.go, which refers to this command by its name.
// Change both together.
DEBUG_COMMAND(&Names, {.Name = "rope-bridges.names", .Description = "The names of the rope bridges"});
DEBUG_COMMAND(&Go, {.Name = "rope-bridges.go",
                    .Description = "Travel to a rope <bridge>",
                    .Options = {{.Name = "bridge", .DynamicValuesProviderCommandNames = {"rope-bridges.names"}}}});
}  // namespace RopeBridgePlaces
#endif
