#include "game/dungeons/blocks/hiding/dungeon_neighbour_hider.hpp"

#include "engine/particles/particle_renderer.hpp"
#include "game/dungeons/blocks/dungeon_block.hpp"
#include "game/dungeons/blocks/hiding/dungeon_block_wall_hider.hpp"
#include "game/dungeons/blocks/hiding/dungeon_never_hide.hpp"
#include "game/dungeons/blocks/hiding/dungeon_occlusion.hpp"
#include "game/dungeons/blocks/scene/block_markers.hpp"
#include "game/dungeons/blocks/scene/dungeon_block_collider.hpp"
#include "game/world/views/renderers_disabler.hpp"

REGISTER_TYPE(DungeonNeighbourHider);

namespace {
// The colliders between hero and camera, found at most once a frame for all hiders.
struct SightLines {
  Vec3 Feet, Camera;
  uint64_t Frame = 0;
  std::vector<Ref<Collider>> Hits;
};
SightLines sightLines;
int neighboursVersion = 0;  // increased when a hider is set up or destroyed, so that all check again

START_UP(ResetStatics, [] {
  sightLines = {};
  neighboursVersion = 0;
});

bool IsNear(Vec3 a, Vec3 b, float distance) { return LengthSquared(a - b) < distance * distance; }

bool IsLightmapped(const Renderer& renderer) {
  constexpr int firstReserved = 65534;
  return renderer.LightmapIndex >= 0 && renderer.LightmapIndex < firstReserved;
}

// Whether the renderer shows particles, such as dust or flames, next to a lightmapped piece. They may be hidden, too.
bool IsLitSceneryParticle(const Renderer& renderer) {
  if (!As<const ParticleRenderer>(&renderer) || !renderer.Tf().Parent()) return false;
  return std::ranges::any_of(renderer.Tf().Parent()->Children(), [](const Transform* sibling) {
    return std::ranges::any_of(sibling->Object().FindAll<Renderer>(), [](auto& one) { return IsLightmapped(*one); });
  });
}

bool IsAnimated(const Renderer& renderer) {
  auto animator = renderer.FindAbove<Animator>(true);
  return animator && animator->Controller();
}
}  // namespace

bool DungeonNeighbourHider::CanHide(const Renderer& renderer) {
  if (DungeonNeverHide::IsDoor(renderer) || renderer.FindAbove<DungeonWallFoundation>(true) ||
      renderer.FindAbove<Health>(true) || renderer.FindAbove<RigidBody>(true) || IsAnimated(renderer) ||
      renderer.FindAbove<DungeonBlockCollider>(true))
    return false;
  return renderer.FindAbove<RenderersDisabler>(true) || IsLightmapped(renderer) || IsLitSceneryParticle(renderer);
}

int DungeonNeighbourHider::HiddenCount() const { return int(std::ranges::count(_parts, true, &Part::IsHidden)); }

void DungeonNeighbourHider::Initialize(const PlacedDungeonBlock& block) {
  ShowAll();
  _block = block.Block;
  Collect();
  ++neighboursVersion;
  if (!std::exchange(_isWatching, true)) Watch().Detach();
}

void DungeonNeighbourHider::OnDestroyed() { ++neighboursVersion; }

void DungeonNeighbourHider::Collect() {
  _parts.clear();
  _partsOfCollider.clear();
  const auto roots = Object().InScene()->Roots();
  for (auto root : roots)
    for (auto renderer : root->FindAllBelow<Renderer>(true))
      if (CanHide(*renderer)) _parts.push_back({renderer, renderer->FindAbove<RenderersDisabler>(true)});
  for (auto root : roots) CollectColliders(*root);
  _walls = nullptr;
  for (auto root : roots)
    if (!_walls) _walls = root->FindBelow<DungeonBlockWallHider>(true);
}

// Assigns to each collider the renderers on its object or, if there are none, all renderers below its parent.
void DungeonNeighbourHider::CollectColliders(SceneObject& root) {
  std::unordered_map<uint64_t, int> places;
  for (int i = 0; i < PartCount(); ++i) places.emplace(_parts[size_t(i)].Renderer->Id(), i);
  auto partsAmong = [&](const std::vector<Ref<Renderer>>& renderers) {
    std::vector<int> parts;
    for (auto renderer : renderers)
      if (auto place = places.find(renderer->Id()); place != places.end()) parts.push_back(place->second);
    return parts;
  };
  for (auto collider : root.FindAllBelow<Collider>(true)) {
    if (collider->IsTrigger()) continue;
    const auto own = collider->FindAll<Renderer>();
    std::vector<int> parts = partsAmong(own);
    if (own.empty() && collider->Tf().Parent())
      parts = partsAmong(collider->Tf().Parent()->Object().FindAllBelow<Renderer>(true));
    if (parts.empty()) continue;
    for (int part : parts) _parts[size_t(part)].HasCollider = true;
    _partsOfCollider[collider->Id()] = std::move(parts);
  }
}

// Checks at once when the hero has gone on into another block: the walls of this one that were hidden while he was
// inside have just been shown, and some of them stand in front of him.
Task<> DungeonNeighbourHider::Watch() {
  for (;;) {
    const double next = Time::Now() + RecheckSeconds;
    do {
      co_await Wait::To(Phase::LateUpdate, this);  // after the physics, which tells the boxes where he is
    } while (Time::Now() < next && !HasHeroChangedBlocks());
    Evaluate();
  }
}

bool DungeonNeighbourHider::HasHeroChangedBlocks() const {
  if (!_block) return false;
  const bool holdsHero = HoldsHero(_block->Colliders(), _block->SilentColliders());
  return holdsHero ? !_ownBlock : _ownBlock && AnyBlockHoldsHero();
}

void DungeonNeighbourHider::Evaluate() {
  auto hero = Facade::Player;
  auto view = Camera::Main();
  if (!hero || !view || !_block) return;

  // Between two boxes, the hero still counts as being in the block that he has left.
  _ownBlock = HoldsHero(_block->Colliders(), _block->SilentColliders()) || (_ownBlock && !AnyBlockHoldsHero());
  if (_ownBlock) {
    _evaluatedVersion = NotEvaluated;
    ShowAll();
    return;
  }
  const Vec3 feet = hero->Tf().Position(), camera = view->Tf().Position();
  if (_evaluatedVersion == neighboursVersion && IsNear(feet, _evaluatedFeet, RecheckDistance) &&
      IsNear(camera, _evaluatedCamera, RecheckDistance)) {
    KeepHidden();
    return;
  }
  _evaluatedFeet = feet;
  _evaluatedCamera = camera;
  _evaluatedVersion = neighboursVersion;

  for (Part& part : _parts) part.IsBlocking = false;
  for (const Ref<Collider>& hit : Rays(feet, camera))
    if (auto parts = _partsOfCollider.find(hit.Id()); hit && parts != _partsOfCollider.end())
      for (int part : parts->second) _parts[size_t(part)].IsBlocking = true;
  for (Part& part : _parts) {
    if (!part.Renderer) continue;
    const bool isInTheWay =
        part.HasCollider ? part.IsBlocking : DungeonOcclusion::CoversHero(part.Renderer->WorldBounds(), feet, camera);
    SetPart(part, isInTheWay);
  }
}

bool DungeonNeighbourHider::HoldsHero(const Boxes& colliders, const Boxes& silentColliders) {
  return std::ranges::any_of(colliders, [&](auto& box) {
    return box && box->HasPlayerInside() && std::ranges::find(silentColliders, box) == silentColliders.end();
  });
}

bool DungeonNeighbourHider::AnyBlockHoldsHero() {
  return std::ranges::any_of(DungeonBlockCollider::Instances(), [](auto& box) {
    if (!box || !box->HasPlayerInside()) return false;
    auto block = box->template FindAbove<DungeonBlock>(true);
    return block && std::ranges::find(block->SilentColliders(), box) == block->SilentColliders().end();
  });
}

std::span<const Ref<Collider>> DungeonNeighbourHider::Rays(Vec3 feet, Vec3 camera) {
  constexpr float same = 1e-5f;
  auto& [knownFeet, knownCamera, frame, hits] = sightLines;
  if (frame == Time::Frame() && IsNear(feet, knownFeet, same) && IsNear(camera, knownCamera, same)) return hits;
  knownFeet = feet;
  knownCamera = camera;
  frame = Time::Frame();
  hits.clear();
  for (Vec3 sample : DungeonOcclusion::HeroSamples()) {
    const Vec3 from = feet + sample, way = camera - from;
    const float length = Length(way);
    if (length <= same) continue;
    std::array<CastHit, 32> found;
    const int count = Physics::RayAll(from, way / length, length, std::span(found), Layers::All, Triggers::Ignore);
    for (const CastHit& hit : std::span(found).first(size_t(count)))
      if (std::ranges::find(hits, hit.Collider) == hits.end()) hits.push_back(hit.Collider);
  }
  return hits;
}

void DungeonNeighbourHider::SetPart(Part& part, bool hide) {
  Renderer& renderer = *part.Renderer;
  if (hide == part.IsHidden) {
    if (hide) renderer.SetEnabled(false);  // other code may have shown it again
    return;
  }
  if (hide && !renderer.Enabled()) return;  // other code has hidden it, and will show it again
  part.IsHidden = hide;
  const bool othersHideIt = (part.Group && part.Group->Deactivator.IsActive()) || (_walls && _walls->Hides(renderer));
  if (hide || !othersHideIt) renderer.SetEnabled(!hide);
}

void DungeonNeighbourHider::KeepHidden() {
  for (Part& part : _parts)
    if (part.IsHidden && part.Renderer) part.Renderer->SetEnabled(false);
}

void DungeonNeighbourHider::ShowAll() {
  for (Part& part : _parts)
    if (part.Renderer) SetPart(part, false);
}
