// The lion hunt: while the hero blocks without a shield, the ghost of one stops arrows from the front.
#include "engine/scene/clone.hpp"
#include "game/combat/projectiles/extensions/proj_ex_stuckable.hpp"
#include "game/combat/projectiles/projectile.hpp"
#include "game/dungeons/hooks/dungeon_trap_blockable.hpp"
#include "game/mechanics/effects/falling_copies.hpp"
#include "game/mechanics/effects/ghost_paint.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/defence/incoming_shot.hpp"
#include "game/player/defence/player_blocker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_LionHunt_HuntersTower : public WeaponPower<class TowerTracker> {
 public:
  static constexpr Name TooltipKey = "lionhunt-hunters-tower", PopupTextKey = "lionhunt-hunters-tower-popup";

  float ProjectileStaminaScale = 0, ProjectileDamageScale = 0;  // of a shot that it stops
  AssetRef<AudioEffect> ClangSfx;
  AssetRef<Template> SparksVfx;
  float SparksVfxLifetime = 2;
  float DroppedCopyLifetime = 10;  // of an arrow that falls to the ground
  FallingCopyThrow Drop{.OutSpeed = 1, .UpSpeed = 1.5f, .Spin = 6};

  Ptr<Template> GhostShieldTemplate;  // faces along z, in a ghost material
  Vec3 GhostOffset{0, 0.95f, 0.6f};   // from the hero
  Color GhostColor{0.45f, 0.68f, 1, 0.55f}, GhostRimColor{0.6f, 0.85f, 1, 1}, GhostEmission{0.1f, 0.16f, 0.3f, 1};
  float RimBoost = 1.3f, StandingOpacity = 1, GhostFadeTime = 0.15f;
  float FlashGain = 0.9f, FlashTime = 0.35f;  // when a shot meets it
  Color FlashEmission{0.45f, 0.55f, 0.75f, 1};

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey)}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("projectileStaminaScale", ProjectileStaminaScale);
    f("projectileDamageScale", ProjectileDamageScale);
    f("clangSfx", ClangSfx);
    f("sparksVfx", SparksVfx);
    f("sparksVfxLifetime", SparksVfxLifetime);
    f("droppedCopyLifetime", DroppedCopyLifetime);
    f("dropOutSpeed", Drop.OutSpeed);
    f("dropUpSpeed", Drop.UpSpeed);
    f("dropSpin", Drop.Spin);
    f("ghostShieldTemplate", GhostShieldTemplate);
    f("ghostOffset", GhostOffset);
    f("ghostColor", GhostColor);
    f("ghostRimColor", GhostRimColor);
    f("ghostEmission", GhostEmission);
    f("rimBoost", RimBoost);
    f("standingOpacity", StandingOpacity);
    f("ghostFadeTime", GhostFadeTime);
    f("flashGain", FlashGain);
    f("flashTime", FlashTime);
    f("flashEmission", FlashEmission);
  }
};

class TowerTracker : public PairWeaponTrackerOf<UM_LionHunt_HuntersTower> {
 public:
  void OnLateFrame() override {
    const float step = Data().GhostFadeTime > 0 ? float(Time::Delta()) / Data().GhostFadeTime : 1;
    _shown = Clamp01(_shown + (IsRaised() ? step : -step));
    _flash = std::max(_flash - float(Time::Delta()) / std::max(Data().FlashTime, 0.01f), 0.f);
    ShowGhost();
  }

 private:
  void Begin() override {
    Player().Blocker().ProjectileStops.Set(this, &TowerTracker::Stop);
    Player().Blocker().PairlessProjectileStops.Set(this, &TowerTracker::StopPairless);
    if (!Data().GhostShieldTemplate) return;
    _ghost = &Clone(Data().GhostShieldTemplate->Root(), {}, [](SceneObject& made) { made.SetActive(false); });
    Own(*_ghost);
    _ghostParts = _ghost->FindAllBelow<Renderer>(true);
  }

  bool IsRaised() const {
    const PlayerBlocker& guard = Player().Blocker();
    return IsInHand() && guard.IsBlocking() && !guard.ActiveShieldSlot() && Player().Health()->IsAlive();
  }

  bool Stop(const DamageValidationEventArgs& hit, Projectile& shot, ProjectileStop& stop) {
    if (!IsInHand() || !IncomingShot::IsInFront(*this, shot, hit.CustomData.Get<DungeonTrapBlockable>())) return false;
    stop = {.DamageScale = Data().ProjectileDamageScale, .StaminaScale = Data().ProjectileStaminaScale};
    Clang(shot);
    return true;
  }
  bool StopPairless(Projectile& shot, const HitInfo&) {  // a shot without damage
    if (!IsInHand() || !Player().Blocker().IsBlocking() || IncomingShot::IsUnblockable(shot)) return false;
    if (!IncomingShot::IsInFront(*this, shot)) return false;
    Clang(shot);
    return true;
  }

  void Clang(Projectile& shot) {
    const Vec3 tip = shot.TipPosition();
    TrySayOnHero(UM_LionHunt_HuntersTower::PopupTextKey);
    MinotaurMechanicFx::PlaySfx(Data().ClangSfx, tip);
    MinotaurMechanicFx::SpawnVfx(Data().SparksVfx, {tip, Quat::Look(Tf().Forward())}, Data().SparksVfxLifetime);
    _flash = 1;
    if (shot.Find<ProjEx_Stuckable>())
      FallingCopies::Drop(&shot, Data().DroppedCopyLifetime, Data().Drop, IncomingShot::TowardsSource(*this, shot));
  }

  void ShowGhost() {
    constexpr float Least = 0.001f;
    if (!_ghost) return;
    const float standing = _shown * Data().StandingOpacity, opacity = standing + _flash * Data().FlashGain;
    _ghost->SetActive(opacity > Least);
    if (opacity <= Least) return;
    _ghost->Tf().SetPose(Tf().ToWorld(Data().GhostOffset), Quat::Look(Flat(Tf().Forward())));
    Color body = Data().GhostColor;
    body.A = Clamp01(body.A * opacity);
    _paint.Apply(_ghostParts, body, Data().GhostRimColor * (Data().RimBoost * Clamp01(opacity)),
                 Data().GhostEmission * standing + Data().FlashEmission * _flash);
  }

  Ref<SceneObject> _ghost;
  std::vector<Ref<Renderer>> _ghostParts;
  GhostPaint _paint;
  float _shown = 0, _flash = 0;  // both from 0 to 1
};
}  // namespace
REGISTER_TYPE(UM_LionHunt_HuntersTower);
