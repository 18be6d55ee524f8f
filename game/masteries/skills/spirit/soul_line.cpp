/*
 * Spawns a hidden line with two points, which Stretch() then lays from a body to the hero whenever
 * it is called.
 */
#include "game/masteries/skills/spirit/soul_line.hpp"

#include "engine/assets/assets.hpp"
#include "engine/physics/collider.hpp"
#include "engine/render/line_renderer.hpp"
#include "game/player/player.hpp"

Task<Ref<LineRenderer>> SoulLine::SpawnUnder(Ref<Transform> parent) {
  const Ref<SceneObject> object = co_await Assets::Spawn("SharedSuffering-Line", Place::Under(*parent));
  if (!object) co_return nullptr;
  const auto line = object->Find<LineRenderer>();
  // Stretch() sets world positions, so the line mustn't follow its parent's transform.
  line->SetInWorld(true);
  line->SetPointCount(2);
  line->SetEnabled(false);
  co_return line;
}

void SoulLine::Stretch(LineRenderer& line, const Component& from, const Player& hero) {
  const auto body = from.FindAbove<Collider>();
  // The middle of the body if there is a collider, otherwise the component's own position.
  line.SetPoint(0, body ? body->WorldBounds().Center() : from.Tf().Position());
  line.SetPoint(1, hero.CoinsAttractPoint().Position());
  line.SetEnabled(true);
}
