// The axe of the lion hunt: a heavy blow lets a lion of dust loose, which runs ahead and tramples enemies in its way.
#include "engine/particles/particle_system.hpp"
#include "engine/physics/physics.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_LionHunt_DustLion : public WeaponPower<class LionTracker> {
 public:
  static constexpr Name TooltipKey = "lionhunt-dust-lion", PopupTextKey = "lionhunt-dust-lion-popup",
                        KnockdownKey = "dust-lion-knockdown";

  // Distances are in metres, times in seconds.
  float RunDistance = 8, RunSpeed = 12;
  float PathHalfWidth = 1;
  float DamageShare = 1;  // of the blow's physical damage
  float Cooldown = 6, KnockdownCooldown = 8;
  float WallHeight = 1, WallMargin = 0.3f;  // walls this high stop the lion, this far in front
  CorpseThrow Throw;
  AssetRef<Template> DustVfx, LionVfx;  // LionVfx is one particle that runs along z at RunSpeed
  float PuffSpacing = 1, PuffLifetime = 2, PuffScale = 0.5f;

  float RunLength(Vec3 from, Vec3 direction, LayerMask walls) const {
    const auto wall = Physics::Ray(from + Vec3::Up * WallHeight, direction, RunDistance, walls, Triggers::Ignore);
    return wall ? std::max(wall->Distance - WallMargin, 0.f) : RunDistance;
  }

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(RunDistance), Percent(DamageShare), Number(Cooldown), Number(KnockdownCooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("runDistance", RunDistance);
    f("runSpeed", RunSpeed);
    f("pathHalfWidth", PathHalfWidth);
    f("damageShare", DamageShare);
    f("cooldown", Cooldown);
    f("knockdownCooldown", KnockdownCooldown);
    f("wallHeight", WallHeight);
    f("wallMargin", WallMargin);
    f("corpseSpeed", Throw.Speed);
    f("corpseLift", Throw.Lift);
    f("dustVfx", DustVfx);
    f("lionVfx", LionVfx);
    f("puffSpacing", PuffSpacing);
    f("puffLifetime", PuffLifetime);
    f("puffScale", PuffScale);
  }
};

class LionTracker : public PairWeaponTrackerOf<UM_LionHunt_DustLion> {
 public:
  void OnFrame() override {
    if (_run && !Player().Health()->IsAlive()) _run.reset();
    if (_run) RunOn(Data().RunSpeed * float(Time::Delta()));
  }

 private:
  struct Run {
    KeptWeaponHit Blow;
    Vec3 From, Direction;
    float Length = 0, Covered = 0, NextPuff = 0;
    Vec3 At(float way) const { return From + Direction * way; }
  };

  void Begin() override {
    ListenToWeaponHits({this, &LionTracker::OnHit}, Victims::AlsoKilled);
    Preload(Data().DustVfx, {this, [this](const Ptr<Template>& dust) { _dust = dust; }});
    Preload(Data().LionVfx, {this, [this](const Ptr<Template>& lion) { _lion = lion; }});
  }

  void OnHit(const Weapon::HitArgs& hit, AI&) {
    const auto blade = hit.Weapon.As<MeleeWeapon>();
    if (_run || IsCoolingDown() || !blade || !IsHeavyAttackPlaying() || !Player().Health()->IsAlive()) return;
    StartCooldown(Data().Cooldown);
    Release(KeptWeaponHit(blade));
  }

  void Release(const KeptWeaponHit& blow) {
    const Vec3 from = Tf().Position(), direction = Normalized(Flat(Tf().Forward()));
    _trampled.clear();
    _run = {blow, from, direction, Data().RunLength(from, direction, Player().Attacker().EnvironmentLayers())};
    ShowLion();
    RunOn(0);
  }
  void ShowLion() const {  // it vanishes in front of a wall, and its roar outlasts it
    const float seconds = _run->Length / Data().RunSpeed;
    const Spawned lion = SpawnPreloaded(_lion, {_run->From, Quat::Look(_run->Direction)}, seconds + 1);
    if (const auto body = lion ? lion->Find<ParticleSystem>() : nullptr) body->Main.StartLifetime = seconds;
  }

  void RunOn(float way) {
    const float before = std::exchange(_run->Covered, std::min(_run->Length, _run->Covered + way));
    Trample(_run->At(before), _run->At(_run->Covered));
    LeavePuffs();
    if (_run->Covered >= _run->Length) _run.reset();
  }

  bool IsInWay(AI& enemy, Vec3 from, Vec3 to) const {
    const float ahead = Dot(Flat(enemy.Tf().Position() - _run->From), _run->Direction);
    return EnemyClass::IsEnemy(&enemy) && ahead >= -enemy.ControllerRadius() &&
           EnemyClass::TouchesPath(&enemy, from, to, Data().PathHalfWidth);
  }
  void Trample(Vec3 from, Vec3 to) {
    const size_t before = _trampled.size();
    for (const Ref<AI>& enemy : AI::Instances())
      if (enemy && IsInWay(*enemy, from, to) && !Contains(_trampled, enemy)) _trampled.push_back(enemy);
    for (size_t i = before; i < _trampled.size(); ++i)
      if (_trampled[i]) Trample(*_trampled[i]);
  }
  void Trample(AI& enemy) {
    const auto look =
        Make<WeaponBlow>(_run->Blow.Weapon(), enemy.Tf().Position() - _run->Direction, WeaponBlow::Look());
    _run->Blow.DealNextFrame(
        this, enemy.Health(),
        {.Share = Data().DamageShare, .Blow = look, .CorpsePush = Data().Throw.Along(_run->Direction)});
    TrySay(&enemy, UM_LionHunt_DustLion::PopupTextKey);
    EnemyReactions::TryKnockDown(*this, &enemy, false, &Memory().Timer(UM_LionHunt_DustLion::KnockdownKey),
                                 Data().KnockdownCooldown);
  }

  void LeavePuffs() {
    for (; _dust && _run->NextPuff <= _run->Covered; _run->NextPuff += Data().PuffSpacing)
      SpawnPreloaded(_dust, {_run->At(_run->NextPuff), Quat::Look(_run->Direction)}, Data().PuffLifetime,
                     Data().PuffScale);
  }

  std::optional<Run> _run;
  std::vector<Ref<AI>> _trampled;  // in this run
  Ptr<Template> _dust, _lion;
};
}  // namespace
REGISTER_TYPE(UM_LionHunt_DustLion);
