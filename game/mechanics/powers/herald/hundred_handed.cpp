// The winged herald: amid a crowd, the hero's heavy blows also strike the enemies around him, except bosses.
#include "game/combat/weapons/melee_weapon.hpp"
#include "game/masteries/mastery_targeting.hpp"
#include "game/masteries/mastery_targeting_body.hpp"
#include "game/mechanics/effects/corpse_throw.hpp"
#include "game/mechanics/effects/ground_ring.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/follow_up/kept_weapon_hit.hpp"
#include "game/mechanics/follow_up_hit_tag.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/powers/herald/crowd_ring.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_WingedHerald_HundredHanded : public WeaponPower<class HundredHandedTracker> {
 public:
  static constexpr Name TooltipKey = "wingedherald-hundred-handed", PopupTextKey = "wingedherald-hundred-handed-popup";

  float CrowdRadius = 3;
  int CrowdEnemies = 3;
  float SweepRadius = 2.5f;  // to the bodies of the enemies
  float DamageShare = 0.5f;  // of the blade's physical damage, including the charge
  ::CorpseThrow CorpseThrow;
  Ptr<Material> SweepMaterial;  // null: the sweep is invisible
  Color SweepColor{1, 0.72f, 0.3f, 1};
  float SweepWidth = 0.18f;
  float SweepTime = 0.15f, SweepFadeTime = 0.3f;
  CrowdRingLook RingLook{.Near = {0.9f, 0.55f, 0.2f, 0.2f}, .Active = {0.9f, 0.55f, 0.2f, 0.33f}, .Width = 0.16f};

  static float SweepShareOf(float share, float chargeScale, float attackScale) {
    return attackScale > 0 ? share * chargeScale / attackScale : 0;
  }

  bool HasStatePip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(CrowdRadius), CrowdEnemies, Number(SweepRadius), Percent(DamageShare))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("crowdRadius", CrowdRadius);
    f("crowdEnemies", CrowdEnemies);
    f("sweepRadius", SweepRadius);
    f("damageShare", DamageShare);
    f("corpseThrow", CorpseThrow);
    f("sweepMaterial", SweepMaterial);
    f("sweepColor", SweepColor);
    f("sweepWidth", SweepWidth);
    f("sweepTime", SweepTime);
    f("sweepFadeTime", SweepFadeTime);
    f("ringLook", RingLook);
  }
};

class HundredHandedTracker : public PairWeaponTrackerOf<UM_WingedHerald_HundredHanded> {
 public:
  void OnFrame() override {
    Refresh();
    for (const Flash& flash : _flashes)
      if (flash.Ring && flash.Ring->Object().ActiveInTree()) Draw(flash);
  }

 private:
  struct Flash {  // of one sweep; its ring is used again
    Ref<GroundRing> Ring;
    double Start = 0;
  };

  void Begin() override {
    Player().Attacker().HitEventPlayed.Add(this, &HundredHandedTracker::OnHitEvent);
    Health::S_DamageTaken.Add(this, &HundredHandedTracker::OnAnyDamage);
    OnEnd([this] {
      for (const Flash& flash : _flashes)
        if (flash.Ring) flash.Ring->Object().Destroy();
    });
    Refresh();
  }

  void Refresh() {
    _crowd = IsInHand() && WingedHeraldCrowd::Holds(Player(), Data().CrowdRadius, Data().CrowdEnemies);
    ShowState(_crowd);
    _crowdRing.Tick(Player(), Data().RingLook, Data().CrowdRadius, IsInHand(), _crowd);
  }

  void OnHitEvent(Weapon& weapon) {
    const auto blade = As<MeleeWeapon>(&weapon);
    const auto attack = PlayingAttack();
    if (!_crowd || !blade || !attack || attack->Kind != PlayerAttackKind::Heavy || !HasHitAnyone(*blade)) return;
    Sweep(*blade, Data().SweepShareOf(Data().DamageShare, attack->ChargeScale, blade->AttackDamageScale));
  }
  static bool HasHitAnyone(const MeleeWeapon& blade) {
    return std::ranges::any_of(blade.HitThisSwing(),
                               [](Ref<Health> hit) { return hit && EnemyClass::TryGetFoe(&hit->Object()); });
  }

  void Sweep(MeleeWeapon& blade, float share) {
    const Vec3 center = Tf().Position();
    const KeptWeaponHit kept(&blade);
    bool hasSwept = false;
    for (const Ref<AI> enemy : AI::Instances()) {
      if (!Sweeps(blade, enemy)) continue;
      const Vec3 push = Data().CorpseThrow.Along(enemy->Tf().Position() - center);
      const auto blow = Make<WeaponBlow>(&blade, center, WeaponBlow::Look{.CorpsePush = push});
      kept.DealNextFrame(this, enemy->Health(), {.Share = share, .Blow = blow});
      hasSwept = true;
    }
    if (hasSwept) FlashRing(center);
  }
  bool Sweeps(const MeleeWeapon& blade, Ref<AI> enemy) const {
    return EnemyClass::IsEnemy(enemy) && !EnemyClass::IsBoss(enemy) && !blade.HasHit(enemy->Health()) &&
           MasteryTargeting::InBodyReach(Player(), *enemy, Data().SweepRadius);
  }

  void OnAnyDamage(const DamageTakenEventArgs& hit) {
    const auto* tag = hit.Damage > 0 ? hit.CustomData().Get<FollowUpHitTag>() : nullptr;
    if (!tag || tag->Source != &Mechanic()) return;
    if (const Ref<AI> swept = EnemyClass::TryGetFoe(&hit.Sender->Object())) TrySay(swept, Data().PopupTextKey);
  }

  void FlashRing(Vec3 center) {
    if (!Data().SweepMaterial) return;
    const double life = Data().SweepTime + Data().SweepFadeTime;
    auto free = std::ranges::find_if(
        _flashes, [&](const Flash& flash) { return !flash.Ring || Time::Now() - flash.Start >= life; });
    Flash& flash = free == _flashes.end() ? _flashes.emplace_back() : *free;
    if (!flash.Ring)
      flash.Ring =
          &GroundRing::Create("hundred-handed-sweep", Data().SweepMaterial, Data().SweepColor, Data().SweepWidth);
    flash.Start = Time::Now();
    flash.Ring->Object().SetActive(true);
    flash.Ring->Plant(center, Data().SweepRadius, MasteryTargeting::Body::Of(Player()).Layers, Tf().Forward());
    Draw(flash);
  }
  void Draw(const Flash& flash) const {  // the ring fills up from the direction that the hero faced
    const float age = float(Time::Now() - flash.Start);
    const float fade = (age - Data().SweepTime) / std::max(Data().SweepFadeTime, 0.001f);
    flash.Ring->ShowFill(Clamp01(age / std::max(Data().SweepTime, 0.001f)));
    flash.Ring->Tint(Data().SweepColor.WithAlpha(Data().SweepColor.A * (1 - Clamp01(fade))));
    if (fade >= 1) flash.Ring->Object().SetActive(false);
  }

  CrowdRing _crowdRing{"hundred-handed-ring"};
  std::vector<Flash> _flashes;
  bool _crowd = false;
};
}  // namespace
REGISTER_TYPE(UM_WingedHerald_HundredHanded);
