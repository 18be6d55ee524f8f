// The mace of Polyphemus: an enemy that it knocks back flies on like a boulder, and crashes into another.
#include "engine/camera/impulse.hpp"
#include "game/combat/damage/hit_tags.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"

namespace {
class UM_CyclopsMace_PolyphemusBoulder : public WeaponPower<class BoulderTracker> {
 public:
  static constexpr Name TooltipKey = "cyclops-mace-boulder", PopupKey = "cyclops-mace-boulder-popup";

  // Distances are in metres, times in seconds.
  float ThrowDistance = 2, ThrowDuration = 0.4f;
  float CrashDamageShare = 0.5f;  // of the blow's damage, for each of the two enemies
  float CrashPadding = 0.15f;     // how far the flying enemy reaches beyond his body
  float StruckShoveDistance = 0.3f, StruckShoveDuration = 0.15f;
  AssetRef<Template> TrailVfx, CrashVfx;
  float VfxLifetime = 3;
  AssetRef<AudioEffect> CrashSfx;

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(ThrowDistance), Percent(CrashDamageShare))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("throwDistance", ThrowDistance);
    f("throwDuration", ThrowDuration);
    f("crashDamageShare", CrashDamageShare);
    f("crashPadding", CrashPadding);
    f("struckShoveDistance", StruckShoveDistance);
    f("struckShoveDuration", StruckShoveDuration);
    f("trailVfx", TrailVfx);
    f("crashVfx", CrashVfx);
    f("vfxLifetime", VfxLifetime);
    f("crashSfx", CrashSfx);
  }
};

struct CrashTag {};  // on the hits of a crash: an enemy that they knock down doesn't fly on

class BoulderTracker : public PairWeaponTrackerOf<UM_CyclopsMace_PolyphemusBoulder> {
  static constexpr uint64_t FreshFrames = 2;  // the fall comes up to a frame after its blow
  static constexpr float SearchRadius = 4;    // metres; bodies that touch are never farther apart

  struct Swing {
    std::optional<uint64_t> Frame;
    float Damage = 0;
  };
  struct Flight {
    Ref<AI> Enemy;
    Vec3 Direction;
    float Damage = 0;  // of the blow
    Ref<ImpulseSource> Shake;
  };

  void Begin() override {
    Health::S_DamageTaken.Add(this, &BoulderTracker::OnAnyDamage);
    CharacterBase::S_KnockedDown.Add(this, &BoulderTracker::OnKnockedDown);
  }

  bool IsBlow(const DamageTakenEventArgs& hit) const {
    return hit.Owner == &Object() && hit.ValidationArgs && !hit.CustomData().Has<CrashTag>() &&
           Data().IsDealtBy(*hit.ValidationArgs);
  }

  // One blow causes several hits, one for each kind of damage, which are added up.
  void OnAnyDamage(const DamageTakenEventArgs& hit) {
    if (hit.Damage <= 0 || !IsBlow(hit) || hit.CustomData().Has<TickDamageType>()) return;
    _swings.RemoveIf([](const Ref<HealthBase>& struck, const Swing& swing) { return !struck || !IsFresh(swing); });
    Swing& swing = _swings[hit.Sender];
    if (std::exchange(swing.Frame, Time::Frame()) != Time::Frame()) swing.Damage = 0;
    swing.Damage += hit.Damage;
  }
  static bool IsFresh(const Swing& swing) { return swing.Frame && Time::Frame() - *swing.Frame <= FreshFrames; }
  float TakeSwingDamage(Ref<HealthBase> struck, float fallback) {
    const Swing* found = _swings.Find(struck);
    const float damage = found && IsFresh(*found) ? found->Damage : fallback;
    _swings.Remove(struck);
    return damage;
  }

  void OnKnockedDown(CharacterBase& character, const DamageTakenEventArgs& hit) {
    const auto* attack = hit.CustomData().Get<AnimationTags>();
    const Ref<AI> enemy = As<AI>(&character);
    if (!IsBlow(hit) || !attack || !attack->Has(AnimationTags::Tag::LaunchBack) || !CanFly(enemy)) return;
    Throw({enemy, DirectionTo(*enemy), TakeSwingDamage(hit.Sender, hit.Damage),
           hit.Damager ? hit.Damager->Find<ImpulseSource>() : nullptr})
        .Detach();
  }
  bool CanFly(Ref<AI> enemy) const {
    return enemy && !enemy->IsBoss() && enemy->Health()->IsAlive() && enemy->IsKnockedDown() && enemy->CanBeShoved() &&
           !enemy->IsRooted() && EnemyClass::IsFoe(enemy) && !_flying.Has(enemy);
  }
  Vec3 DirectionTo(const AI& enemy) const {
    constexpr float SamePlaceSquared = 1e-4f;
    const Vec3 away = Flat(enemy.Tf().Position() - Tf().Position());
    return Normalized(LengthSquared(away) > SamePlaceSquared ? away : Flat(Tf().Forward()));
  }

  Task<> Throw(Flight flight) {
    const Ref<AI> enemy = flight.Enemy;
    _flying.Add(enemy);
    const Finally land{[&] { _flying.Remove(enemy); }};
    TrySay(enemy, Data().PopupKey);
    MinotaurMechanicFx::SpawnVfx(Data().TrailVfx, &enemy->Tf(), Data().VfxLifetime);
    co_await enemy->Shove(flight.Direction * Data().ThrowDistance, Data().ThrowDuration,
                          {this, [this, flight](MoveFlags) { return FliesOn(flight); }});
  }
  bool FliesOn(const Flight& flight) {
    if (!flight.Enemy || !flight.Enemy->Health()->IsAlive()) return false;
    const Ref<AI> struck = FindStruck(*flight.Enemy);
    if (struck) Crash(flight, *struck);
    return !struck;
  }
  Ref<AI> FindStruck(AI& thrown) const {
    const Vec3 here = thrown.Tf().Position();
    const float reach = thrown.ControllerRadius() + 2 * thrown.Controller()->SkinWidth() + Data().CrashPadding;
    return EnemyClass::NearestEnemy(here, SearchRadius, &thrown, [&](AI& other) {
      return !other.IsBoss() && !_flying.Has(&other) && EnemyClass::TouchesPath(&other, here, here, reach);
    });
  }

  void Crash(const Flight& flight, AI& struck) {
    AI& thrown = *flight.Enemy;
    const int damage = std::max(1, RoundToInt(Data().CrashDamageShare * flight.Damage));
    const Vec3 point = Lerp(thrown.Tf().Position(), struck.Tf().Position(), 0.5f);
    TrySay(&struck, Data().PopupKey);

    const Tags crash{DamageType::Strike, FixedDamageTag{damage}, UnblockableTag{}, CrashTag{}};
    Tags knockingDown = crash;
    knockingDown.Add(AnimationTags{.Tags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::LaunchBack});
    thrown.Health()->TakeDamage(damage, this, crash);
    struck.Health()->TakeDamage(damage, this, knockingDown);
    if (struck.Health()->IsAlive() && struck.CanBeShoved() && !struck.IsRooted()) PushAside(struck, flight.Direction);

    MinotaurMechanicFx::PlaySfx(Data().CrashSfx, point);
    if (flight.Shake) flight.Shake->FireAt(point, flight.Shake->DefaultVelocity);
    MinotaurMechanicFx::SpawnVfx(Data().CrashVfx, {point, {}}, Data().VfxLifetime);
  }
  void PushAside(AI& struck, Vec3 direction) const {
    struck
        .Shove(direction * Data().StruckShoveDistance, Data().StruckShoveDuration,
               {&struck, [&struck](MoveFlags) { return struck.Health()->IsAlive(); }})
        .Detach();
  }

  Table<Ref<HealthBase>, Swing> _swings;
  Table<Ref<AI>, std::monostate> _flying;
};
}  // namespace
REGISTER_TYPE(UM_CyclopsMace_PolyphemusBoulder);
