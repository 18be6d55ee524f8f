#include "game/mechanics/powers/herald/crowd_ring.hpp"

#include "game/masteries/mastery_targeting_body.hpp"
#include "game/mechanics/effects/ground_ring.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/player/input/player_input.hpp"
#include "game/player/player.hpp"

namespace {
// Finding the ground takes a ray for each segment, so between two searches the ring is only moved along.
constexpr float ReprobeDistance = 0.3f;
constexpr double ReprobeInterval = 0.15;
}  // namespace

void CrowdRingLook::Describe(Fields& f) {
  f("material", Material);
  f("near", Near);
  f("active", Active);
  f("width", Width);
  f("fade", Fade);
  f("showWithin", ShowWithin);
}

Color CrowdRingLook::ColorOf(float shown, float glow) const {
  const Color color = Lerp(Near, Active, glow);
  return color.WithAlpha(color.A * shown);
}

bool WingedHeraldCrowd::Holds(const Player& player, float radius, int count) {
  return player.Health()->IsAlive() && EnemyClass::CountEnemiesNear(player.Tf().Position(), radius) >= count;
}

CrowdRing::~CrowdRing() {
  if (_ring) _ring->Object().Destroy();
}

bool CrowdRing::IsLive(const Player& player) { return Time::Scale() > 0 && player.Input().IsGameplayEnabled(); }

void CrowdRing::Hide() {
  if (_ring) _ring->Object().SetActive(false);
  _shown = _glow = 0;
}

void CrowdRing::Tick(const Player& player, const CrowdRingLook& look, float radius, bool isInHand, bool isActive) {
  if (!IsLive(player)) {
    Hide();
    return;
  }
  const bool isNear = isActive || (isInHand && WingedHeraldCrowd::Holds(player, look.ShowWithin * radius, 1));
  const float step = float(Time::Delta()) / std::max(look.Fade, 0.001f);
  const float shown = MoveTowards(_shown, isNear ? 1.f : 0.f, step),
              glow = MoveTowards(_glow, isActive ? 1.f : 0.f, step);
  const bool isRecolored = std::exchange(_shown, shown) != shown || _glow != glow;
  _glow = glow;
  if (shown > 0 && !_ring && look.Material) {
    _ring = &GroundRing::Create(_name, look.Material, look.ColorOf(shown, glow), look.Width);
    _ring->Object().SetActive(false);
  }
  if (!_ring || shown <= 0) {
    if (_ring) _ring->Object().SetActive(false);
    _shown = 0;
    return;
  }
  Follow(player, radius);
  _ring->Object().SetActive(true);
  if (isRecolored) _ring->Tint(look.ColorOf(shown, glow));
}

void CrowdRing::Follow(const Player& player, float radius) {
  const Vec3 place = player.Tf().Position(), way = place - _at;
  const bool hasMoved = LengthSquared(way) > 0;
  const bool isFar = LengthSquared(Flat(place - _plantedAt)) >= ReprobeDistance * ReprobeDistance;
  const bool isDue = hasMoved && Time::Now() - _plantedTime >= ReprobeInterval;
  if (!_ring->Object().ActiveInTree() || radius != _plantedRadius || isFar || isDue) {
    _ring->Plant(place, radius, MasteryTargeting::Body::Of(player).Layers);
    _plantedRadius = radius;
    _plantedAt = place;
    _plantedTime = Time::Now();
  } else if (hasMoved) {
    _ring->Move(way);
  }
  _at = place;
}
