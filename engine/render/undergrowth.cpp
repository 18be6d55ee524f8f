/*
 * Scatters turned and scaled copies of its children over the ground when it is created. Each try
 * picks a random spot and may be rejected, so _tries is the most copies there can be, not their
 * number.
 */
#include "engine/render/undergrowth.hpp"

#include "engine/core/quick_random.hpp"
#include "engine/data/types.hpp"
#include "engine/scene/clone.hpp"

REGISTER_TYPE(Undergrowth);

namespace {
constexpr float AboveSand = 1.7f, LeastUpright = 0.85f, MostWear = 0.15f;
}

void Undergrowth::OnCreated() {
  // A copy of the list, since the clones are placed under this same object while the loop still
  // picks from it.
  const std::vector<Transform*> kinds(Tf().Children().begin(), Tf().Children().end());
  if (kinds.empty()) return;
  const Terrain& land = _ground->Land;
  const Vec3 low = _ground->Box().Min, high = _ground->Box().Max;
  QuickRandom random(_seed);
  for (int i = 0; i < _tries; ++i) {
    const Vec2 at{random.Between(low.X, high.X), random.Between(low.Z, high.Z)};
    const float height = land.Height(at);
    // The normal has length 1, so a Y of 0.85 allows slopes up to about 32 degrees.
    if (height < land.SeaLevel + AboveSand || land.Wear(at) > MostWear || land.Normal(at).Y < LeastUpright) continue;
    const Transform& kind = *kinds[random.Next() % kinds.size()];
    const Quat turn = Quat::Euler(0, random.Between(0, 360), 0);
    SceneObject& copy = Clone(kind.Object(), Place::At({at.X, height, at.Y}, turn, &Tf()));
    copy.Tf().SetLocalScale(kind.LocalScale() * random.Between(0.8f, 1.5f));
  }
  for (Transform* kind : kinds) kind->Object().SetActive(false);
}
