// Commands that take the hero to a place with a certain kind of ground, to test steps there, and that count footprints.
#include "engine/land/land.hpp"
#include "engine/land/landform.hpp"
#include "game/devtools/debug_command.hpp"
#include "game/enemies/framework/footprints/creature_foot_prints.hpp"
#include "game/player/player.hpp"
#include "game/player/steps/foot_prints.hpp"
#include "game/services/facade.hpp"
#include "game/world/travel/debug_teleport_point.hpp"

namespace StepFxPlaces {
namespace {
// Ties the name of each surface to a spot on the land where the hero can step on it, and reports
// what the steps left behind. Go and List work out positions through Place when they are called,
// so they need a current land that has the spots. SurfaceUnderHero and PrintsOf read the hero's
// own stamps through HeroStamps, and CreatureSteps prints the counters kept for creatures.
struct Place {
  std::string_view Surface, Scene, Spot;
  std::optional<float> Level = {};  // the height, if something is built over the ground there

  Vec3 Position() const {
    const Ptr<Land> land = Land::Current();
    // Spots are looked up as "Scene/Spot", such as "Port/planks". A missing land and a missing
    // spot end in the same exception.
    const LandSpot* spot = land ? land->FindSpot(fmt::format("{}/{}", Scene, Spot)) : nullptr;
    if (!spot) throw std::runtime_error(fmt::format("{} has no spot '{}'", Scene, Spot));
    // A spot has two coordinates, and its Y becomes the Z of the position. The height is that of
    // the land unless Level is set, so the planks stay at 1.62 whatever the ground below them
    // does.
    return {spot->At.X, Level.value_or(land->Form()->Height(spot->At)), spot->At.Y};
  }
};

// Surface is the key that Go searches, and the first match wins, so it should be unique. Scene
// needn't be: "Port" serves both planks and dry grass.
constexpr Place All[] = {
    {"road", "Canion-Exit", "road"},
    {"stone", "MountainCity-CityMarketPlace", "stone"},
    {"sand", "Beach-1", "sand"},
    {"wooden-planks", "Port", "planks", 1.62f},
    {"bone-pile", "Quarries-Cave", "bone-pile"},
    {"metal-cage", "TheBigCity-Arena", "metal-cage"},
    {"grass", "Forest-Road-1", "grass"},
    {"dry-grass", "Port", "dry-grass"},
    {"field", "Fields", "sheaves"},
    {"moss-stone", "SanctuaryOfTheNymphs-ExitTemple", "moss-stone"},
    {"wet-grass", "SanctuaryOfTheNymphs-1", "wet-grass"},
    {"water-shallow", "Swamp-1", "mud"},
    {"gravel", "SanctuaryOfTheNymphs-1", "gravel"},
};

// One spot that can't be found makes the whole list throw, so a complete list shows that each
// place resolves.
std::vector<std::string> List() {
  std::vector<std::string> lines;
  for (const Place& place : All) {
    const Vec3 at = place.Position();
    lines.push_back(fmt::format("{}: {} ({:.2f}, {:.2f}, {:.2f})", place.Surface, place.Scene, at.X, at.Y, at.Z));
  }
  return lines;
}

// Reads the table alone, so it works without a land and can offer the values for step-fx.go.
std::vector<std::string> Names() {
  std::vector<std::string> names;
  for (const Place& place : All) names.emplace_back(place.Surface);
  return names;
}

// This is no coroutine: it passes on the task of the teleport. An unknown surface or a missing
// spot therefore throws at the call and not when the task is awaited.
Task<> Go(std::string surface) {
  const auto place = std::ranges::find(All, surface, &Place::Surface);
  if (place == std::end(All)) throw std::invalid_argument("No spot for '" + surface + "', see step-fx.places");
  return DebugTeleportPoint::Teleport(place->Position());
}

// Throws instead of returning null, so callers can use the result directly. The stamps still
// belong to the hero's FootPrints.
const FootPrintStamps& HeroStamps() {
  const auto prints = Facade::Player->Find<FootPrints>();
  if (!prints || !prints->Stamps()) throw std::runtime_error("the hero leaves no prints");
  return *prints->Stamps();
}

std::string SurfaceUnderHero() {
  // The ray starts 0.5 above the hero's position and is 1 long, so it ends 0.5 below it. Starting
  // at the position itself could miss ground that is level with it or slightly higher.
  const Vec3 knee = Facade::Player->Tf().Position() + Vec3::Up * 0.5f;
  const auto ground = Physics::Ray(knee, -Vec3::Up, 1, FootPrintStamps::GroundMask(), Triggers::Ignore);
  // Gives an empty text both if the ray hits nothing and if the collider has no surface name.
  return std::string(ground ? HeroStamps().Settings().SurfaceName(*ground->Collider).value_or("") : "");
}

int PrintsOf(FootPrintStamps::Buffer kind) { return HeroStamps().System(kind)->Count(); }

std::string CreatureSteps() {
  const auto& count = CreatureFootPrints::Instance()->Count();
  return fmt::format("{} printed of {} steps: {} off, {} far, {} without ground, {} not placed", count.Printed,
                     count.Steps, count.Off, count.Far, count.NoGround, count.NotPlaced);
}
}  // namespace

DEBUG_COMMAND(&List, {.Name = "step-fx.places", .Description = "List a place for each surface"});
DEBUG_COMMAND(&Names, {.Name = "step-fx.names", .Description = "The surfaces that have a place"});
DEBUG_COMMAND(&Go, {.Name = "step-fx.go",
                    .Description = "Travel to the place of a <surface>",
                    .Options = {{.Name = "surface", .DynamicValuesProviderCommandNames = {"step-fx.names"}}}});
DEBUG_COMMAND(&SurfaceUnderHero, {.Name = "step-fx.surface", .Description = "What the hero stands on"});
DEBUG_COMMAND(&PrintsOf, {.Name = "step-fx.prints",
                          .Description = "How many of the hero's Pits, Stains, Scuffs, Impacts or Muds there are",
                          .Options = {{.Name = "kind"}}});
DEBUG_COMMAND(&CreatureSteps, {.Name = "step-fx.creatures", .Description = "What became of the creatures' steps"});
}  // namespace StepFxPlaces
