/*
 * Hangs cloth chains from the hero's bones and reports their motion as segments. Attach first
 * fills the pool of enemy capsules; Hang then hands that pool and the hero's leg capsules to each
 * cloth. CoverEnemy and UncoverFrom can therefore just move and switch capsules that the cloths
 * already hold. CollectSegments compares the links with where they stood at its previous call, and
 * Fling wipes that memory.
 */
#include "game/mechanics/powers/freedman/freedman_chains.hpp"

#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"
#include "game/mechanics/enemies/enemy_capsule.hpp"
#include "game/player/player.hpp"

REGISTER_TYPE(FreedmanChains);

void FreedmanChains::Chain::Describe(Fields& f) {
  f("cloth", Cloth);
  f("track", Track);
  f("ground", Ground);
  f("holder", Holder);
  f("side", Side);
}

void FreedmanChains::Describe(Fields& f) {
  f("chains", _chains);
  f("bodyColliders", _bodyColliders);
  f("enemyBodies", _enemyBodies);
}

void FreedmanChains::Attach(Player& hero) {
  CreateEnemyBodies();
  for (Chain& chain : _chains) Hang(chain, hero);
}

void FreedmanChains::CreateEnemyBodies() {
  // EnemyBodies() is the size of _bodies, so each push_back both advances the loop and numbers the
  // next name, from 0.
  while (EnemyBodies() < _enemyBodies) {
    SceneObject& body = Object().InScene()->Create(fmt::format("enemy-body-{0}", EnemyBodies()), &Tf());
    _bodies.push_back(&body.Add<ClothCapsule>());
    // A body stays off until CoverEnemy finds a capsule for its slot.
    _bodies.back()->SetEnabled(false);
  }
}

void FreedmanChains::Hang(Chain& chain, Player& hero) const {
  const auto bones = hero.FindAllBelow<Transform>(true);
  const auto holder = std::ranges::find_if(bones, [&](auto bone) { return bone->Object().Name == chain.Holder; });
  if (holder != bones.end()) {
    chain.Track->Source = *holder;
    // Puts the track on the bone at once, before the cloth is reset at the end of this method.
    chain.Track->Tf().SetPose((*holder)->Position(), (*holder)->Rotation());
  } else {
    Log::Warning(this, "{}: the hero has no '{}' to hang a chain on", Object().Name, chain.Holder);
  }
  if (chain.Ground) chain.Ground->Bind(hero);

  auto& colliders = chain.Cloth->Colliders;
  const auto capsules = hero.FindAllBelow<ClothCapsule>(true);
  for (const std::string& name : _bodyColliders) {
    const auto limb = std::ranges::find_if(capsules, [&](auto capsule) { return capsule->Object().Name == name; });
    // A name without a matching capsule is skipped silently, and a limb that the cloth already
    // lists isn't added twice.
    if (limb != capsules.end() && std::ranges::find(colliders, *limb) == colliders.end()) colliders.push_back(*limb);
  }
  // Added without a check for duplicates, which relies on Attach being called once.
  colliders.insert(colliders.end(), _bodies.begin(), _bodies.end());
  chain.Links = LinksOf(*chain.Cloth);
  chain.Previous.clear();
  chain.Cloth->Reset();
}

// Follows the first child at each level below the first root, so side branches are left out. A
// cloth without roots gives an empty list.
std::vector<Ref<Transform>> FreedmanChains::LinksOf(const BoneCloth& cloth) {
  std::vector<Ref<Transform>> links;
  Transform* link = cloth.Roots.empty() ? nullptr : cloth.Roots.front().Get();
  while (link) {
    links.push_back(link);
    link = link->Children().empty() ? nullptr : link->Children().front();
  }
  return links;
}

void FreedmanChains::Fling(Vec3 right, float speed, float lift) {
  for (Chain& chain : _chains) {
    chain.Previous.clear();
    // Speed is applied after normalising, so lift changes only the angle: with side -1 and lift 1,
    // the chain flies equally left and up, about 0.71 of the speed each way.
    chain.Cloth->AddVelocity(Normalized(right * chain.Side + Vec3::Up * lift) * speed);
  }
}

void FreedmanChains::Bounce(int chain, Vec3 away, float speed) {
  if (chain >= 0 && chain < Count()) _chains[size_t(chain)].Cloth->AddVelocity(Normalized(away) * speed);
}

void FreedmanChains::CollectSegments(std::vector<Segment>& segments) {
  segments.clear();
  for (int i = 0; i < Count(); ++i) {
    Chain& chain = _chains[size_t(i)];
    // Must be read before the resize, which fills Previous with new vectors that would pass for
    // real places. A chain of three links gives two segments in the first call after a fling, and
    // five in the next: two links and three paths.
    const bool hasPrevious = !chain.Previous.empty();
    chain.Previous.resize(chain.Links.size());
    Vec3 last;
    for (size_t k = 0; k < chain.Links.size(); ++k) {
      const Vec3 here = chain.Links[k]->Position();
      if (k > 0) segments.push_back({last, here, i});
      if (hasPrevious) segments.push_back({chain.Previous[k], here, i});
      chain.Previous[k] = here;
      last = here;
    }
  }
}

Vec3 FreedmanChains::Tip() const {
  const bool hasLinks = !_chains.empty() && !_chains.front().Links.empty();
  // Before Attach there are no links, and the component's own position stands in.
  return hasLinks ? _chains.front().Links.back()->Position() : Tf().Position();
}

void FreedmanChains::CoverEnemy(int slot, const AI& enemy, float scale) {
  // The slot isn't checked here: it must lie between 0 and EnemyBodies() - 1.
  ClothCapsule& body = *_bodies[size_t(slot)];
  const auto capsule = EnemyCapsule::Of(enemy);
  body.SetEnabled(capsule.has_value());
  if (!capsule) return;
  body.StartRadius = body.EndRadius = capsule->Radius * scale;
  // The length is never less than the diameter: a radius of 0.5 and a height of 0.8 give a length
  // of 1.
  body.Length = std::max(capsule->Height * scale, 2 * body.StartRadius);
  body.Tf().SetPose(capsule->Center, {});
}

void FreedmanChains::UncoverFrom(int slot) {
  for (int i = slot; i < EnemyBodies(); ++i) _bodies[size_t(i)]->SetEnabled(false);
}
