// The snuffed torch: an enemy that the weapon has struck carries a flame over his head. If the hero doesn't hit him for
// a while, the flame goes out and takes a part of his health.
#include "game/combat/statuses/skin_effects.hpp"
#include "game/effects/particle_emitter_shape.hpp"
#include "game/mechanics/effects/effect_pool.hpp"
#include "game/mechanics/enemies/enemy_capsule.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_head.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/sleep/health_shares.hpp"

namespace {
// Holds the settings and the sizes of flames; TorchTracker below lights them, moves them and puts
// them out.
class UM_SleepDeath_SnuffedTorch : public WeaponPower<class TorchTracker> {
 public:
  static constexpr Name TooltipKey = "sleepdeath-snuffed-torch", PopupTextKey = "sleepdeath-snuffed-torch-popup",
                        CooldownKey = "snuffed";

  float QuietTime = 4;  // seconds without a hit by the hero, after which the flame goes out
  HealthShares Shares{.Regular = 0.2f, .Big = 0.08f, .Boss = 0.04f};
  float PerEnemyCooldown = 12;
  Ptr<Template> FlameTemplate;
  float FlameAboveHead = 0.4f;
  float FlameEndScale = 0.7f;                         // of the full size, when the flame's time is up
  float FlameHeroHeight = 1.8f, FlameMaxSize = 2.5f;  // taller bodies have larger flames, up to FlameMaxSize times
  float FlameFadeTime = 0.8f;
  Ptr<Template> FlareTemplate;
  float FlareLifetime = 1.6f;

  float FlameScale(double secondsLeft) const {
    // The flame shrinks as its time runs out: with a QuietTime of 4 and 2 s left, the scale is
    // 0.85. The lower bound keeps a QuietTime of 0 from dividing by zero.
    return Lerp(FlameEndScale, 1, float(secondsLeft) / std::max(QuietTime, 0.01f));
  }
  float FlameSizeOf(const AI& enemy) const {
    // A body of 3.6 m has a flame of twice the size, one of 6 m is held at 2.5, and one shorter
    // than the hero keeps size 1.
    return std::max(std::min(HeightOf(enemy) / FlameHeroHeight, FlameMaxSize), 1.f);
  }
  static float HeightOf(const AI& enemy) {
    constexpr float CrownAboveHead = 0.1f, LeastHeight = 0.5f;
    if (const auto body = EnemyCapsule::Of(enemy)) return body->Height;
    // Without a capsule, the height is taken from the head's position, with a little added for the
    // crown. The minimum covers a head that is near or below the feet, as in a lying body.
    return std::max(EnemyHead::PositionOf(enemy).Y - enemy.Tf().Position().Y + CrownAboveHead, LeastHeight);
  }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    // The tooltip names only the share for regular enemies, though big ones and bosses lose less.
    return {Line(TooltipKey, Number(QuietTime), Percent(Shares.Regular), Number(PerEnemyCooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("quietTime", QuietTime);
    Shares.Describe(f);
    f("perEnemyCooldown", PerEnemyCooldown);
    f("flameTemplate", FlameTemplate);
    f("flameAboveHead", FlameAboveHead);
    f("flameEndScale", FlameEndScale);
    f("flameHeroHeight", FlameHeroHeight);
    f("flameMaxSize", FlameMaxSize);
    f("flameFadeTime", FlameFadeTime);
    f("flareTemplate", FlareTemplate);
    f("flareLifetime", FlareLifetime);
  }
};

class TorchTracker : public PairWeaponTrackerOf<UM_SleepDeath_SnuffedTorch> {
 public:
  void OnFrame() override {
    // A flame ends for two reasons: its time is up, or its bearer no longer counts as an enemy.
    // GoOut tells them apart.
    for (const auto& [enemy, torch] : _torches)
      if (!EnemyClass::IsEnemy(enemy) || Time::Now() >= torch.BurnsOutAt) GoOut(enemy, torch.Flame);
    _flames->Tick();
    _flares->Tick();
  }
  void OnLateFrame() override {  // the flames follow the heads
    for (const auto& [enemy, torch] : _torches) {
      if (!enemy || !torch.Flame) continue;
      torch.Flame->Tf().SetPosition(FlamePoint(*enemy));
      // The size of the body and the remaining time are multiplied: size 2 with 1 of 4 s left
      // gives 1.55.
      torch.Flame->Tf().SetLocalScale(Vec3::One * (torch.Size * Data().FlameScale(torch.BurnsOutAt - Time::Now())));
    }
  }

 private:
  struct Torch {
    double BurnsOutAt = 0;
    // While this is null, the flame isn't drawn, but the time still runs; the next weapon hit
    // tries to light it again.
    Ref<SceneObject> Flame;
    float Size = 1;
  };

  void Begin() override {
    // The pools need the templates from Data(), so they are made here, before the frame methods
    // and the hit handlers use them.
    _flames.emplace(Data().FlameTemplate);
    _flares.emplace(Data().FlareTemplate);
    OnEnd([this] {
      _flames->Dispose();
      _flares->Dispose();
    });
    ListenToWeaponHits({this, &TorchTracker::OnHit});
    Health::S_DamageTaken.Add(this, &TorchTracker::OnAnyDamage);
  }

  void OnHit(const Weapon::HitArgs&, AI& enemy) {
    // The cooldown starts when a flame goes out, so it blocks a new flame but not hits on a
    // burning one. The test comes before the table lookup, which would otherwise add a torch.
    if (!Memory().Timer(Data().CooldownKey).IsReady(&enemy)) return;
    Torch& torch = _torches[&enemy];
    if (!torch.Flame) Light(enemy, torch);
    KeepBurning(torch);
  }
  void Light(const AI& enemy, Torch& torch) {
    torch.Flame = _flames->Play({FlamePoint(enemy)}, {});
    // The body is measured once, when the flame is lit, and not in each frame.
    torch.Size = Data().FlameSizeOf(enemy);
  }
  // A hit restarts the full time and doesn't add to what is left.
  void KeepBurning(Torch& torch) { torch.BurnsOutAt = Time::Now() + Data().QuietTime; }

  // A blow or shot of the hero that does damage keeps the flame burning, whichever weapon he uses.
  void OnAnyDamage(const DamageTakenEventArgs& hit) {
    // Owner is the one who dealt the damage, and Sender below is the health that took it.
    if (hit.Owner != &Object() || hit.Damage <= 0 || !FollowUpHits::CountsAsHit(hit.CustomData())) return;
    const Ref<AI> enemy = EnemyClass::TryGetEnemy(&hit.Sender->Object());
    // This only prolongs a flame that already burns; lighting one takes a hit with the weapon, in
    // OnHit.
    if (Torch* torch = enemy ? _torches.Find(enemy) : nullptr) KeepBurning(*torch);
  }

  // Both arguments are taken by value, so they stay usable after the table's entry is removed.
  void GoOut(Ref<AI> enemy, Ref<SceneObject> flame) {
    _flames->Fade(flame, Data().FlameFadeTime);
    // The torch is removed before SnuffOut does its damage, so that this damage can't find it in
    // OnAnyDamage and keep it burning.
    _torches.Remove(enemy);
    if (EnemyClass::IsEnemy(enemy)) SnuffOut(*enemy);
  }
  void SnuffOut(AI& enemy) {
    // The cooldown runs before the damage is dealt, so nothing that the damage sets off can light
    // a new flame on this enemy.
    Memory().Timer(Data().CooldownKey).Start(&enemy, Data().PerEnemyCooldown);
    // The share is taken from maximum health: for a regular enemy with a maximum of 500 it is 100
    // points, however few he has left.
    DealFollowUp(enemy.Health(), {.Damage = Data().Shares.Of(enemy), .IsExact = true, .IsUnblockable = true});
    TrySay(&enemy, Data().PopupTextKey);
    Flare(enemy);
  }

  void Flare(AI& enemy) {
    const Ref<Renderer> skin = SkinEffects::TryGetSkin(enemy.Object());
    _flares->Play({enemy.Tf().Position(), enemy.Tf().Rotation()},
                  {.Lifetime = Data().FlareLifetime, .Parent = &enemy.Tf()}, [&](SceneObject& flare) {
                    // The flare comes from the enemy's skin if he has one, and otherwise from a
                    // sphere at half of his height.
                    if (skin)
                      ParticleEmitterShape::EmitAllFrom(flare, skin);
                    else
                      EmitAllFromMiddle(flare, enemy);
                  });
  }
  static void EmitAllFromMiddle(const SceneObject& flare, const AI& enemy) {
    constexpr float LeastScale = 0.01f, LeastRadius = 0.3f;
    for (const auto particles : flare.FindAllBelow<ParticleSystem>(true)) {
      // The shape is set in the system's own units, so metres are divided by its scale: at scale
      // 2, the middle of a 1.8 m body lies at 0.45. The absolute value allows for mirrored
      // systems, and the minimum prevents a division by zero.
      const float scale = std::max(std::abs(particles->Tf().Scale().Y), LeastScale);
      particles->Shape = {.Kind = ParticleShapeKind::Sphere,
                          .Radius = std::max(enemy.ControllerRadius(), LeastRadius) / scale,
                          .Position = Vec3::Up * (UM_SleepDeath_SnuffedTorch::HeightOf(enemy) / 2 / scale)};
    }
  }

  Vec3 FlamePoint(const AI& enemy) const { return EnemyHead::PositionOf(enemy) + Vec3::Up * Data().FlameAboveHead; }

  std::optional<EffectPool> _flames, _flares;
  // One entry for each enemy with a torch, so a second hit renews his flame and doesn't add
  // another.
  Table<Ref<AI>, Torch> _torches;
};
}  // namespace
REGISTER_TYPE(UM_SleepDeath_SnuffedTorch);
