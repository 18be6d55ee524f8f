// A feather blade: its heavy blow passes through the victim, and hits everything in a row behind him.
#include "engine/physics/joints.hpp"
#include "engine/physics/physics.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/player.hpp"
#include "game/props/moving_platform.hpp"
#include "game/props/pressure_plate.hpp"

namespace {
// Holds the settings of the wave; FeatherTracker below sends it. Enemies on the path are found by
// their positions, while props are found by a physics overlap, and both take their damage in the
// next frame from the same kept hit.
class UM_FlockFeathers_FeatherThrough : public WeaponPower<class FeatherTracker> {
 public:
  static constexpr Name TooltipKey = "flock-feather-through", PopupTextKey = "flock-feather-through-popup";

  float WaveDistance = 4, WaveHalfWidth = 1.5f;  // metres; the wave begins at the struck enemy
  float DamageShare = 1;                         // of the blade's damage
  ::CorpseThrow CorpseThrow;
  float PropPushSpeed = 3, PropReachHeight = 2;
  AssetRef<Template> WaveVfx;
  float WaveVfxLifetime = 2;
  AssetRef<AudioEffect> WaveSfx;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(WaveDistance))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("waveDistance", WaveDistance);
    f("waveHalfWidth", WaveHalfWidth);
    f("damageShare", DamageShare);
    f("corpseSpeed", CorpseThrow.Speed);
    f("corpseLift", CorpseThrow.Lift);
    f("propPushSpeed", PropPushSpeed);
    f("propReachHeight", PropReachHeight);
    f("waveVfx", WaveVfx);
    f("waveVfxLifetime", WaveVfxLifetime);
    f("waveSfx", WaveSfx);
  }
};

// One breakable or movable thing on the path, however many colliders it has.
struct PathProp {
  Ref<HealthBase> Health;  // Health or Body may be null, but not both
  Ref<RigidBody> Body;
};

class FeatherTracker : public PairWeaponTrackerOf<UM_FlockFeathers_FeatherThrough> {
  void Begin() override {
    // Weapon hits and the double strike fallback both end in SendWaveOnce, so whichever reports an
    // attack first sends its wave. AlsoKilled lets a blow that kills its victim send one too.
    ListenToWeaponHits({this,
                        [this](const Weapon::HitArgs& hit, AI& struck) {
                          const auto blade = hit.Weapon.As<MeleeWeapon>();
                          if (blade) SendWaveOnce(PlayingAttack(), *blade, &struck, struck.Tf().Position());
                        }},
                       Victims::AlsoKilled);
    ListenToDoubleStrikeFallback({this, [this](const DoubleStrikeFallback& fallback) {
                                    SendWaveOnce(fallback.Attack, *fallback.Blade, fallback.Struck, fallback.StruckAt);
                                  }});
  }

  void SendWaveOnce(const Ptr<PlayerAttackStart>& attack, MeleeWeapon& blade, Ref<const AI> struck, Vec3 from) {
    // Only heavy attacks send a wave, and only one each: if a blow strikes three enemies, the
    // first one reported becomes the start of the wave and the other two find _waveAttack already
    // set.
    if (!attack || attack->Kind != PlayerAttackKind::Heavy || attack == _waveAttack) return;
    _waveAttack = attack;
    SendWave(blade, struck, from);
  }
  void SendWave(MeleeWeapon& blade, Ref<const AI> struck, Vec3 from) {
    // Flattened, so that the path stays level and the distances in IsOnPath are measured along the
    // ground.
    const Vec3 forward = Normalized(Flat(Tf().Forward()));
    const KeptWeaponHit hit(&blade);
    const Vec3 push = Data().CorpseThrow.Along(forward);
    for (const Ref<AI> enemy : AI::Instances()) {
      // The struck enemy is left out because the blow itself has hit him already. He stands at the
      // start of the path and would otherwise be hit twice.
      if (struck == enemy || !EnemyClass::IsEnemy(enemy) || !IsOnPath(from, forward, enemy->Tf().Position())) continue;
      const auto blow = Make<WeaponBlow>(&blade, from, WeaponBlow::Look{.PlaysSound = false});
      hit.DealNextFrame(this, enemy->Health(), {.Share = Data().DamageShare, .Blow = blow, .CorpsePush = push});
      TrySay(enemy, Data().PopupTextKey);
    }
    // Detached, because the task waits for a frame and SendWave doesn't wait for it.
    if (auto props = PropsOnPath(from, forward); !props.empty()) HitProps(hit, forward, std::move(props)).Detach();
    MinotaurMechanicFx::SpawnVfx(Data().WaveVfx, {from, Quat::Look(forward)}, Data().WaveVfxLifetime);
    MinotaurMechanicFx::PlaySfx(Data().WaveSfx, from);
  }

  bool IsOnPath(Vec3 from, Vec3 forward, Vec3 position) const {
    constexpr float MostHeightGap = 1.5f;
    // Splits the way into a part along the path and a part across it. With the default sizes, an
    // enemy 3 ahead and 1 to the side is hit; one 3 ahead and 2 to the side, or one just behind
    // the start, is not.
    const Vec3 way = position - from, flat = Flat(way);
    const float along = Dot(flat, forward);
    return std::abs(way.Y) < MostHeightGap && along >= 0 && along <= Data().WaveDistance &&
           Length(flat - forward * along) <= Data().WaveHalfWidth;
  }

  // Things that break or roll away.

  std::vector<PathProp> PropsOnPath(Vec3 from, Vec3 forward) const {
    // Half sizes. The defaults give (1.5, 1, 2), and moving the centre 2 forward and 1 up makes
    // the box begin at `from` and stand on its height, so it reaches 4 ahead and 2 up.
    const Vec3 halfSize = Vec3{Data().WaveHalfWidth, Data().PropReachHeight / 2, Data().WaveDistance / 2};
    std::vector<Ref<Collider>> found;
    Physics::Overlap(Shape::Box(halfSize), {from + forward * halfSize.Z + Vec3::Up * halfSize.Y, Quat::Look(forward)},
                     found, Layers::Mask({"destructible"}), Triggers::Ignore);
    std::vector<PathProp> props;
    for (const Ref<Collider> collider : found) {
      if (!IsLooseProp(*collider)) continue;
      const PathProp prop{collider->FindAbove<HealthBase>(), collider->Body()};
      // A prop with several colliders is found several times. It is recognised by its Health if it
      // has one, otherwise by its Body, so that it is damaged and pushed only once.
      const bool isKnown = std::ranges::any_of(props, [&](const PathProp& known) {
        return prop.Health ? known.Health == prop.Health : known.Body == prop.Body;
      });
      // A collider with neither can't be broken or pushed. Dropping it keeps the rule stated at
      // PathProp.
      if ((prop.Health || prop.Body) && !isKnown) props.push_back(prop);
    }
    return props;
  }
  // Characters, platforms, plates and jointed things are left out, even when the collider sits
  // deeper in their hierarchy.
  static bool IsLooseProp(const Collider& collider) {
    return !collider.FindAbove<CharacterBase>() && !collider.FindAbove<MovingPlatform>() &&
           !collider.FindAbove<PressurePlate>() && !collider.FindAbove<Joint>();
  }
  // The parameters are taken by value because the task outlives the call: references to the
  // caller's locals would dangle after the wait.
  Task<> HitProps(KeptWeaponHit hit, Vec3 forward, std::vector<PathProp> props) {
    co_await Wait::NextFrame(this);
    for (const PathProp& prop : props) {
      if (prop.Health && prop.Health->IsAlive()) hit.DealNow(this, prop.Health, {.Share = Data().DamageShare});
      // Health is read again after the blow, so a prop that has just broken isn't pushed. One that
      // survived, or that has no Health, rolls away.
      const bool isBroken = prop.Health && !prop.Health->IsAlive();
      // VelocityChange ignores mass, so light and heavy props get the same added speed.
      if (!isBroken && prop.Body) prop.Body->AddForce(forward * Data().PropPushSpeed, ForceMode::VelocityChange);
    }
  }

  Ptr<PlayerAttackStart> _waveAttack;
};
}  // namespace
REGISTER_TYPE(UM_FlockFeathers_FeatherThrough);
