/*
 * Turns the words of a command into objects, items and places of the running game. Names of
 * objects go through IsCalled by way of All, which sorts by distance from the hero, so the front
 * of a list is the nearest match; some lookups then prefer what lives or can be used. A lookup of
 * a single thing throws if it finds none, so callers get a reference or a usable object. Places
 * are settled by rays cast downwards, with a fallback where there is no ground.
 */
#include "game/devtools/commands/finding.hpp"

#include "engine/navigation/nav.hpp"
#include "engine/physics/physics.hpp"
#include "game/combat/health/health.hpp"
#include "game/devtools/members/command_line_text.hpp"
#include "game/devtools/members/converters.hpp"
#include "game/enemies/framework/ai.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/player/interaction/interactable.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"

// The part behind the last slash has to match the object itself, and the rest any object above it,
// not just the direct parent. For "A/B/C" that means C here, B somewhere above, and A above that
// B. An empty name is contained in every name, so it matches everything.
bool Finding::IsCalled(const SceneObject& object, std::string_view name) {
  using CommandLineText::Lower;
  // Without a slash this is npos, and npos + 1 wraps around to 0, so the next line compares the
  // whole name.
  const size_t slash = name.rfind('/');
  if (!Lower(object.Name).contains(Lower(name.substr(slash + 1)))) return false;
  if (slash == name.npos) return true;
  for (const Transform* above = object.Tf().Parent(); above; above = above->Parent())
    if (IsCalled(above->Object(), name.substr(0, slash))) return true;
  return false;
}

float Finding::DistanceFromHero(const Transform& what) {
  return Distance(what.Position(), Facade::Player ? Facade::Player->Tf().Position() : Vec3::Zero);
}

Transform& Finding::Nearest(std::string_view name) {
  const auto found = All<Transform>(name);
  if (found.empty()) throw std::invalid_argument(fmt::format("nothing here is called '{}'", name));
  return *found.front();
}

AI& Finding::NearestEnemy(std::string_view name) {
  const auto found = All<AI>(name);
  if (found.empty()) throw std::invalid_argument(fmt::format("no enemy here is called '{}'", name));
  // The list is sorted by distance, so the first living one is also the nearest living one.
  const auto living = std::ranges::find_if(found, [](auto enemy) { return enemy->Health()->IsAlive(); });
  return living == found.end() ? *found.front() : **living;
}

Health& Finding::Prey(std::string_view name) {
  // If any enemy has this name the list stays empty, and NearestEnemy decides below. Otherwise the
  // parts with a Health are searched. If none of those lives, NearestEnemy is still asked, and
  // throws because no enemy matches.
  const auto parts = All<AI>(name).empty() ? All<Health>(name) : std::vector<Ref<Health>>();
  const auto living = std::ranges::find_if(parts, [](auto part) { return part->IsAlive(); });
  return living == parts.end() ? *NearestEnemy(name).Health() : **living;
}

Ref<IInteractable> Finding::Usable(std::string_view name) {
  auto objects = All<Transform>(name);
  // Exact matches come first: "Ion" is also a part of "Potion".
  std::ranges::stable_partition(objects, [&](auto& one) { return one->Object().Name == name; });
  // Goes through the objects in order and takes the first thing that can be used now, so a nearer
  // one that is used up is passed over.
  for (auto object : objects)
    for (auto thing : object->FindAllBelow<IInteractable>())
      if (thing->CanInteract()) return thing;
  throw std::invalid_argument(fmt::format("nothing here that is called '{}' can be used", name));
}

static std::optional<CastHit> GroundBelow(Vec3 from, float depth) {
  return Physics::Ray(from, -Vec3::Up, depth, Layers::Mask({"Default"}), Triggers::Ignore);
}

// Unlike the search for objects, this needs the exact asset name, letter case included.
ItemData& Finding::Item(const std::string& name) {
  auto found = std::ranges::find(Facade::Items, name, [](auto& one) { return one->AssetName(); });
  if (found == Facade::Items.end()) throw std::invalid_argument("no item '" + name + "': 'list-items' prints them");
  return **found;
}

Vec3 Finding::GroundNear(Vec3 position) {
  constexpr float Reach = 2, FarthestOpenGround = 30;
  // Starts 2 m above and reaches 4 m down, so it covers 2 m either way: for a height of 10, from
  // 12 to 8.
  const auto hit = GroundBelow(position + Vec3::Up * Reach, 2 * Reach);
  return hit ? hit->Point : Nav::Nearest(position, FarthestOpenGround).value_or(position);
}

std::optional<Finding::Point> Finding::Point::Parse(std::string_view text) {
  if (!text.starts_with('(')) return std::nullopt;
  // Anything but two numbers is read as a Vec3, whose conversion reports a wrong count.
  if (GetComponents(text).size() != 2) return Point{ConvertFromString<Vec3>(text)};
  const Vec2 flat = ConvertFromString<Vec2>(text);
  // The second number is z, not height: "(5, 7)" becomes (5, 0, 7), and Resolved finds the height
  // later.
  return Point{{flat.X, 0, flat.Y}, true};
}

Vec3 Finding::Point::Resolved(std::optional<float> heightWithoutGround) const {
  constexpr float AboveEverything = 300;
  if (!IsOnGround) return Position;
  // Such a point has height 0, so the ray starts at 300 and stops at the first thing it meets from
  // above.
  const auto hit = GroundBelow(Position + Vec3::Up * AboveEverything, Infinity);
  // As the point's own height is 0, the given height is the final one.
  if (!hit && heightWithoutGround) return Position + Vec3::Up * *heightWithoutGround;
  if (!hit) throw std::invalid_argument(fmt::format("there is no ground at ({:g}, {:g})", Position.X, Position.Z));
  return hit->Point;
}
