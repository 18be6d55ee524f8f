/*
 * Plants an eagle where the hero stands when he hits, and gives him two bonuses while he is in its
 * circle. OnHit plants it, Check updates _isInside at intervals, and Uproot clears up when the
 * time is over, the hero dies or the tracker ends. Changes to _isInside go through SetInside,
 * which switches the dealt damage and the aura with it; the damage taken is instead worked out
 * from _isInside at each hit. Other powers ask about the eagle through the static StandsNear.
 */
#include "game/mechanics/powers/gladius/legion_eagle.hpp"

#include "engine/camera/camera.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/scene/clone.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/mastery_targeting_body.hpp"
#include "game/mechanics/defence/scale_damage_taken.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/effects/ground_ring.hpp"
#include "game/mechanics/mechanic_traits.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/gladius/falling_standard.hpp"
#include "game/player/player.hpp"
#include "game/player/stats/player_stats.hpp"

namespace {
// The distance is measured on the level, and IsLevel judges the difference in height separately.
bool IsNear(Vec3 eagle, Vec3 position, float radius) {
  return LengthSquared(Flat(position - eagle)) <= radius * radius && MasteryTargeting::IsLevel(eagle, position);
}
}  // namespace

class EagleTracker : public PairWeaponTrackerOf<UM_GladiusDagger_LegionEagle>, public IDamageTakenScale {
 public:
  const UniqueMechanic& Mechanic() const override { return Data(); }
  float DamageTakenScale(const ::Player&) const override { return _isInside ? Data().DamageTakenScale : 1; }
  bool StandsNear(Vec3 position, float radius) const { return _eagle && IsNear(_eagle->At, position, radius); }

  void OnFrame() override {
    _auras->Tick();
    if (!_eagle) return;
    if (Time::Now() >= _eagle->Until || !Player().Health()->IsAlive()) {
      Uproot();
      return;
    }
    if (Time::Now() >= _nextCheck) Check();
    // The share of time left: 6 of 8 seconds fill 0.75 of the circle. The lower bound keeps a
    // duration of 0 from dividing by zero.
    if (_circle) _circle->ShowFill(float(_eagle->Until - Time::Now()) / std::max(Data().Duration, 0.01f));
  }

 private:
  struct Eagle {
    Vec3 At;
    double Until;
  };

  void Begin() override {
    _auras = std::make_unique<EffectPool>(Data().AuraTemplate);
    OnEnd([this] {
      // Must come before Dispose, since leaving the circle still fades the aura through _auras.
      Uproot();
      _auras->Dispose();
    });
    if (Data().Banner) {
      // The clone is switched off while it is being made, so the banner doesn't show until Drop
      // activates it.
      SceneObject& banner = Clone(Data().Banner->Root(), {}, [](SceneObject& made) { made.SetActive(false); });
      Own(banner);
      _banner = banner.Find<FallingStandard>();
    }
    ListenToWeaponHits({this, &EagleTracker::OnHit}, Victims::AlsoKilled);
    Player().Stats().DamageTakenValidation.Add(HandlerPlace::Multiply, this, [this](DamageValidationEventArgs& hit) {
      ScaleDamageTaken(hit, DamageTakenScale(Player()));
    });
  }

  void OnHit(const Weapon::HitArgs& hit, AI& enemy) {
    // While the hero is inside, hits only show the popup. Outside, a hit plants a new eagle once
    // the cooldown is over.
    if (_isInside)
      TryPopupOncePerAttack(&enemy, Data().PopupTextKey, Data().PopupColor, false, hit.Health);
    else if (!IsCoolingDown() && Player().Health()->IsAlive())
      Plant(Tf().Position());
  }

  void Plant(Vec3 at) {
    // If the cooldown is set shorter than the duration, an older eagle may still stand. Its rings
    // and bonuses have to go before _eagle and the ring references are overwritten.
    Uproot();
    _eagle = {at, Time::Now() + Data().Duration};
    StartCooldown(Data().Cooldown);
    SetActivePhase(true);
    TrySayOnHero(Data().PopupTextKey, Data().PopupColor);
    const LayerMask ground = MasteryTargeting::Body::Of(Player()).Layers;
    DrawCircle(ground);
    if (_banner) _banner->Drop(GroundRing::GroundUnder(at, ground));
    // Checks at once, so that the bonuses don't wait for the next interval.
    Check();
  }

  void DrawCircle(LayerMask ground) {
    if (!Data().CircleMaterial) return;
    const Ref<Camera> camera = Camera::Main();
    const Vec3 start = (camera ? camera->Tf() : Tf()).Forward();
    _base = &GroundRing::Create("legion-eagle-base", Data().CircleMaterial, Data().BaseColor, Data().BaseWidth);
    _circle = &GroundRing::Create("legion-eagle-circle", Data().CircleMaterial, Data().CircleColor, Data().CircleWidth);
    for (const Ref<GroundRing>& ring : {_base, _circle}) ring->Plant(_eagle->At, Data().Radius, ground, start);
    // The circle is drawn above the base, which shows through where the circle has emptied.
    _circle->Find<LineRenderer>()->SortingOrder = _base->Find<LineRenderer>()->SortingOrder + 1;
  }

  void Uproot() {
    // Stands before the early return and needs no condition, because SetInside does nothing if the
    // state is unchanged.
    SetInside(false);
    if (!_eagle) return;
    _eagle.reset();
    SetActivePhase(false);
    if (_banner) _banner->PutAway();
    for (const Ref<GroundRing>& ring : {_base, _circle})
      if (ring) ring->Object().Destroy();
  }

  void Check() {
    _nextCheck = Time::Now() + Data().CheckInterval;
    // Passing the old state gives the edge some slack: with a radius of 5 and a tolerance of 0.5,
    // a hero at 5.3 metres stays inside but can't enter.
    SetInside(Data().Covers(_eagle->At, Tf().Position(), _isInside));
  }

  void SetInside(bool isInside) {
    // Stores the new state and compares it with the old one, so that the aura is neither played
    // twice nor faded without having been played.
    if (std::exchange(_isInside, isInside) == isInside) return;
    // The scale is keyed by this power's data, so that Remove takes away the entry that Set made.
    MechanicScaler& dealt = Player().Stats().DamageDealtScaler;
    if (isInside)
      dealt.Set(&Data(), Data().DamageScale);
    else
      dealt.Remove(&Data());
    ShowAura(isInside);
  }
  void ShowAura(bool isShown) {
    Transform& chest = Player().CoinsAttractPoint();
    if (isShown)
      _aura = _auras->Play({chest.Position(), chest.Rotation()}, {.Parent = &chest});
    else
      _auras->Fade(_aura, EffectPool::LongestLifeOf(Data().AuraTemplate));
  }

  std::optional<Eagle> _eagle;  // empty while no eagle stands
  bool _isInside = false;
  double _nextCheck = 0;
  Ref<FallingStandard> _banner;
  Ref<GroundRing> _base, _circle;  // _circle empties as the eagle's time runs out
  std::unique_ptr<EffectPool> _auras;
  Ref<SceneObject> _aura;
};
REGISTER_TYPE(UM_GladiusDagger_LegionEagle);

bool UM_GladiusDagger_LegionEagle::Covers(Vec3 eagle, Vec3 position, bool wasInside) const {
  return IsNear(eagle, position, wasInside ? Radius + EdgeTolerance : Radius);
}

bool UM_GladiusDagger_LegionEagle::StandsNear(const Player& hero, Vec3 position, float radius) {
  // Null if the hero has no running tracker for this power, and then no eagle is near.
  const Ref<EagleTracker> eagle = MechanicTracker::FindRunning<EagleTracker>(hero.Object());
  return eagle && eagle->StandsNear(position, radius);
}

void UM_GladiusDagger_LegionEagle::Describe(Fields& f) {
  PairWeaponMechanic::Describe(f);
  f("duration", Duration);
  f("radius", Radius);
  f("damageScale", DamageScale);
  f("damageTakenScale", DamageTakenScale);
  f("cooldown", Cooldown);
  f("edgeTolerance", EdgeTolerance);
  f("checkInterval", CheckInterval);
  f("circleMaterial", CircleMaterial);
  f("circleColor", CircleColor);
  f("circleWidth", CircleWidth);
  f("baseColor", BaseColor);
  f("baseWidth", BaseWidth);
  f("banner", Banner);
  f("auraTemplate", AuraTemplate);
  f("popupColor", PopupColor);
}
