// The sagarides: a heavy hit sets the ghosts of both axes whirling about the hero.
#include "engine/render/mesh_renderer.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/effects/falling_copies.hpp"
#include "game/mechanics/effects/ghost_paint.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/amazons/amazons_throw.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
// Holds the settings and the geometry of the orbit. WhirlTracker uses the same angles for damage
// and for the ghosts, so what is seen and what cuts stay together.
class UM_AmazonSagarides_WhirlOfSagarides : public WeaponPower<class WhirlTracker> {
 public:
  static constexpr Name TooltipKey = "sagarides-whirl-of-sagarides",
                        PopupTextKey = "sagarides-whirl-of-sagarides-popup", TouchKey = "whirl-touch";

  // With these values, 6 seconds pass between the end of one whirl and the earliest start of the
  // next.
  float Duration = 4, Cooldown = 10;             // seconds, both from the start of the whirl
  float OrbitRadius = 2.5f, TouchRadius = 0.5f;  // TouchRadius is half the width of an axe's path
  float OrbitSpeed = 450;                        // degrees a second; negative: the other way round
  float DamageShare = 0.3f, PerEnemyInterval = 0.5f;
  int Axes = 2;
  CorpseThrow Throw;

  Ptr<Material> GhostMaterial;
  Color GhostColor{0.551887f, 0.970902f, 1, 0.807843f}, GhostRimColor{0.0141509f, 0.304135f, 1, 1},
      GhostEmission{0, 0.628067f, 0.660377f, 1};
  float AxeHeight = 1, AxeSpin = 810, AxeScale = 1.5f;
  Vec3 AxeTilt{0, 0, 90};

  // Angles go round the hero from the north.
  float AngleOf(int axe, float turn) const { return turn + float(axe) * 360 / float(std::max(Axes, 1)); }
  Vec3 AxeAt(Vec3 centre, float angle) const { return centre + Around(angle) * OrbitRadius; }
  // The direction in which an axe moves at this angle, a quarter turn ahead of its place on the
  // orbit, or behind it if the orbit runs the other way.
  Vec3 SwingAt(float angle) const { return Around(angle + (OrbitSpeed < 0 ? -90.f : 90.f)); }
  static Vec3 Around(float angle) { return Quat::AngleAxis(angle, Vec3::Up) * Vec3::Forward; }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Duration), Percent(DamageShare), Number(Cooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("duration", Duration);
    f("cooldown", Cooldown);
    f("orbitRadius", OrbitRadius);
    f("touchRadius", TouchRadius);
    f("orbitSpeed", OrbitSpeed);
    f("damageShare", DamageShare);
    f("perEnemyInterval", PerEnemyInterval);
    f("axes", Axes);
    f("corpseThrow", Throw);
    f("ghostMaterial", GhostMaterial);
    f("ghostColor", GhostColor);
    f("ghostRimColor", GhostRimColor);
    f("ghostEmission", GhostEmission);
    f("axeHeight", AxeHeight);
    f("axeSpin", AxeSpin);
    f("axeScale", AxeScale);
    f("axeTilt", AxeTilt);
  }
};

// OnHit starts a whirl, OnFrame turns it until its time is up or the hero dies, and EndWhirl
// clears it away. Turn deals the damage and moves the ghosts in one go.
class WhirlTracker : public PairWeaponTrackerOf<UM_AmazonSagarides_WhirlOfSagarides> {
 public:
  void OnFrame() override {
    if (!_isActive) return;
    if (Time::Now() >= _endsAt || !Player().Health()->IsAlive())
      EndWhirl();
    else
      Turn(Data().OrbitSpeed * float(Time::Delta()));
  }

 private:
  void Begin() override {
    ListenToWeaponHits({this, &WhirlTracker::OnHit}, Victims::AlsoKilled);
    // A tracker that ends in the middle of a whirl would otherwise leave the ghosts standing.
    OnEnd([this] { EndWhirl(); });
  }

  // Needs a heavy attack in progress and a hit by a melee weapon in the hand. The running whirl is
  // tested apart from the cooldown, since Cooldown could be set shorter than Duration.
  void OnHit(const Weapon::HitArgs& hit, AI&) {
    const auto attack = PlayingAttack();
    const Ref<MeleeWeapon> axe = hit.Weapon.As<MeleeWeapon>();
    if (_isActive || IsCoolingDown() || !attack || attack->Kind != PlayerAttackKind::Heavy || IsThrownAxe(hit) ||
        !axe || !Player().Health()->IsAlive())
      return;
    StartCooldown(Data().Cooldown);
    BeginWhirl(axe);
    TrySayOnHero(Data().PopupTextKey);
  }
  // A thrown axe may land while the hero is already in a heavy attack; its tag keeps that hit from
  // starting a whirl.
  static bool IsThrownAxe(const Weapon::HitArgs& hit) {
    const auto thrown = hit.Damager.As<Projectile>();
    return thrown && thrown->CustomDamageData.Has<ThrownAxeTag>();
  }

  void BeginWhirl(Ref<MeleeWeapon> axe) {
    _isActive = true;
    _blow = KeptWeaponHit(axe);
    _endsAt = Time::Now() + Data().Duration;
    // The first axe starts in front of the hero, whichever way he faces.
    _turn = Tf().Rotation().ToEuler().Y;
    SetActivePhase(true);
    ShowGhosts();
    // A turn of zero degrees puts the new ghosts in their places and cuts enemies who already
    // stand at the starting points. It has to follow ShowGhosts.
    Turn(0);
  }
  // The exchange makes a second call harmless: OnFrame may have ended the whirl before the tracker
  // itself ends.
  void EndWhirl() {
    if (!std::exchange(_isActive, false)) return;
    for (const auto& ghost : _ghosts)
      if (ghost) ghost->Destroy();
    _ghosts.clear();
    SetActivePhase(false);
  }

  // Sweeps the path since the last frame rather than testing a point, so fast axes don't skip
  // enemies. At 450 degrees a second, a frame of 1/60 s covers 7.5 degrees, about 0.33 m at a
  // radius of 2.5.
  void Turn(float degrees) {
    for (int axe = 0; axe < Data().Axes; ++axe) Sweep(Data().AngleOf(axe, _turn), Data().AngleOf(axe, _turn + degrees));
    _turn += degrees;
    PlaceGhosts();
  }
  // Both ends are measured from the hero's present position, so the path holds the turning but not
  // his own movement.
  void Sweep(float fromAngle, float toAngle) {
    const Vec3 centre = Tf().Position(), from = Data().AxeAt(centre, fromAngle), to = Data().AxeAt(centre, toAngle);
    // One timer serves all axes: an enemy cut by the first can't be cut by the second until
    // PerEnemyInterval is over.
    PerEnemyTimer& touches = Memory().Timer(Data().TouchKey);
    for (const Ref<AI>& enemy : AI::Instances()) {
      // Cuts has to come before TryStart, or enemies out of reach would have their interval
      // started without being hit.
      if (!Cuts(enemy, from, to) || !touches.TryStart(enemy, Data().PerEnemyInterval)) continue;
      const auto cut = Make<WeaponBlow>(_blow.Weapon(), to + Vec3::Up * Data().AxeHeight,
                                        WeaponBlow::Look{.CorpsePush = Data().Throw.Along(Data().SwingAt(toAngle))});
      _blow.DealNextFrame(this, enemy->Health(), {.Share = Data().DamageShare, .Blow = cut});
    }
  }
  // The line of sight runs from the hero, not from the axe, so a wall between him and the enemy
  // stops the cut even where the axe's path goes through it.
  bool Cuts(Ref<AI> enemy, Vec3 from, Vec3 to) const {
    return EnemyClass::IsEnemy(enemy) && EnemyClass::TouchesPath(enemy, from, to, Data().TouchRadius) &&
           MasteryTargeting::HasLineOfSight(Tf().Position(), enemy->Tf().Position(),
                                            Player().Attacker().EnvironmentLayers(), &Tf(), &enemy->Tf());
  }

  // Without a material no ghosts appear, but the whirl still deals its damage.
  void ShowGhosts() {
    if (!Data().GhostMaterial) return;
    const auto hands = Data().ActiveHands(Player());
    const Ref<Equipment> right = ModelOf(hands.Right), left = ModelOf(hands.Left);
    for (int axe = 0; axe < Data().Axes; ++axe) {
      // Even axes copy the right hand's model and odd ones the left's. If one is away, the other
      // stands in for it; if both are, no ghost is made.
      const Ref<Equipment> first = axe % 2 ? left : right, other = axe % 2 ? right : left;
      const auto ghost = FallingCopies::Model(first ? first : other, "whirl-ghost-axe");
      if (!ghost.Root) continue;
      const auto shown = ghost.Root->FindAllBelow<MeshRenderer>();
      for (const auto& part : shown) {
        part->SetMaterial(Data().GhostMaterial);
        part->Shadows = ShadowCasting::Off;
        part->ReceivesShadows = false;
      }
      GhostPaint().Apply(shown, Data().GhostColor, Data().GhostRimColor, Data().GhostEmission);
      ghost.Root->Tf().SetLocalScale(Vec3::One * Data().AxeScale);
      _ghosts.push_back(ghost.Root);
    }
  }
  // Having a model isn't enough: one whose renderers are all disabled counts as away too.
  static Ref<Equipment> ModelOf(const IEquipmentSlot* hand) {  // null while the axe is away
    const Ref<Equipment> model = hand ? hand->Instance() : nullptr;
    const bool isSeen = model && std::ranges::any_of(model->FindAllBelow<Renderer>(),
                                                     [](const Ref<Renderer>& part) { return part->Enabled(); });
    return isSeen ? model : nullptr;
  }
  void PlaceGhosts() {
    const Quat tilt = Quat::Euler(Data().AxeTilt);
    // The remainder keeps the angle below a full turn, however long the game has been running.
    const float spin = std::fmod(Data().AxeSpin * float(Time::Now()), 360.f);
    for (size_t i = 0; i < _ghosts.size(); ++i) {
      if (!_ghosts[i]) continue;
      const float angle = Data().AngleOf(int(i), _turn);
      const Vec3 place = Data().AxeAt(Tf().Position(), angle) + Vec3::Up * Data().AxeHeight;
      // The tilt is applied first and the spin about the vertical after it, so a tilted axe whirls
      // level. Adding the orbit angle keeps the ghosts turned apart from one another.
      _ghosts[i]->Tf().SetPose(place, Quat::AngleAxis(spin + angle, Vec3::Up) * tilt);
    }
  }

  KeptWeaponHit _blow;  // the blow that has started the whirl
  std::vector<Ref<SceneObject>> _ghosts;
  double _endsAt = 0;
  // In degrees, and not wrapped at 360: it grows through the whirl and is set again when the next
  // one begins.
  float _turn = 0;  // of the first axe
  bool _isActive = false;
};
}  // namespace
REGISTER_TYPE(UM_AmazonSagarides_WhirlOfSagarides);
