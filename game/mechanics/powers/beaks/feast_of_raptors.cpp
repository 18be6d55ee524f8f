// Feast of Raptors: the blood of an opened wound splashes on regular enemies nearby, and the little beak restores
// stamina when it hits an enemy that bleeds.
#include "game/combat/character/character_body.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/masteries/moves/wounds/player_bleed.hpp"
#include "game/mechanics/powers/beaks/blade_claims.hpp"
#include "game/mechanics/powers/beaks/sparrow_and_hawk.hpp"
#include "game/player/player.hpp"

namespace {
class UM_BeakedBlades_FeastOfRaptors : public WeaponPower<class FeastTracker> {
 public:
  static constexpr Name TooltipKey = "beaked-feast-of-raptors", PopupTextKey = "beaked-feast-of-raptors-popup";

  float BleedStaminaRestore = 0.1f, BossBleedStaminaRestore = 0.2f;  // shares of the maximum
  float SplashRadius = 3;
  int SplashFill = 50;  // points added to an enemy's bleeding bar; at 100 a wound opens
  int SplashLevel = 3;
  double ChainWindow = 1;  // seconds for which a splashed enemy belongs to the wound that it was splashed from

  bool IsLittleBeak(Ref<WeaponData> blade) const { return blade && blade->IsDagger() && Carries(blade); }

  // Returns the share of stamina to restore, less what Sparrow and Hawk restores for the same hit.
  float RestoreOf(Ref<AI> enemy, const WeaponData& beak) const {
    const float share = EnemyClass::IsBoss(enemy) ? BossBleedStaminaRestore : BleedStaminaRestore;
    if (!UM_BeakedBlades_SparrowAndHawk::IsHawkTarget(enemy)) return share;
    for (const auto& mechanic : beak.UniqueMechanics())
      if (const Ref<UM_BeakedBlades_SparrowAndHawk> sparrow = mechanic.As<UM_BeakedBlades_SparrowAndHawk>())
        return std::max(share - sparrow->StaminaRestore, 0.f);
    return share;
  }
  bool Splashes(const AI& wounded, Ref<AI> enemy) const {
    return enemy.Get() != &wounded && EnemyClass::IsEnemy(enemy) && EnemyClass::IsRegular(enemy) &&
           enemy->Body().Bleeds &&
           EnemyClass::StandsNear(enemy, wounded.Tf().Position(), SplashRadius + enemy->ControllerRadius());
  }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(SplashRadius))}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("bleedStaminaRestore", BleedStaminaRestore);
    f("bossBleedStaminaRestore", BossBleedStaminaRestore);
    f("splashRadius", SplashRadius);
    f("splashFill", SplashFill);
    f("splashLevel", SplashLevel);
    f("chainWindow", ChainWindow);
  }
};

// All enemies that the blood of one wound has reached, directly or by way of other wounds that it opened. It splashes
// on each of them only once.
struct SplashChain : Shared {
  std::vector<Ref<AI>> Reached;
};

class FeastTracker : public PairWeaponTrackerOf<UM_BeakedBlades_FeastOfRaptors> {
  void Begin() override {
    _bleed = Player().Find<PlayerBleed>();
    if (!_bleed) return;
    Player().OutgoingDamageValidation.Add(HandlerPlace::Judge, this, &FeastTracker::RememberBleeding);
    ListenToWeaponHits({this, &FeastTracker::OnHit}, Victims::AlsoKilled);
    _bleed->WoundOpened.Add(this, &FeastTracker::Splash);
    // The level is 0, since this power makes no cuts itself. The entry is needed because the level that it gives to
    // PlayerBleed::Splash only counts while the power is in the table.
    Enter(_bleed->ItemCutLevels, this, {this, [](MeleeWeapon&) { return 0; }});
  }

  // The hit itself may make the enemy bleed: what counts is whether it bled before.
  void RememberBleeding(DamageValidationEventArgs& hit) {
    if (!hit.Sender || !FollowUpHits::CountsAsHit(hit) || !Data().IsLittleBeak(Weapon::DataOf(hit.Damager))) return;
    const Ref<AI> enemy = EnemyClass::TryGetEnemy(&hit.Sender->Object());
    if (enemy && !_bledBefore.Contains(enemy)) _bledBefore.Remember(enemy, _bleed->FillOf(*enemy) > 0);
  }

  void OnHit(const Weapon::HitArgs& hit, AI& enemy) {
    const Ref<WeaponData> beak = hit.Weapon->Data();
    if (!Data().IsLittleBeak(beak) || !_bledBefore.TryGet(&enemy).value_or(false)) return;
    const float share = Data().RestoreOf(&enemy, *beak);
    if (share <= 0 || !_claims.TryClaim(*this, hit.Weapon)) return;
    Player().Stamina().HealPercents(share);
    TrySayOnHero(Data().PopupTextKey);
  }

  void Splash(AI& wounded) {
    const Ptr<SplashChain> chain = ChainOf(wounded);
    chain->Reached.push_back(&wounded);
    _neighbours.clear();
    for (const Ref<AI> enemy : AI::Instances())
      if (!Contains(chain->Reached, enemy) && Data().Splashes(wounded, enemy)) _neighbours.push_back(enemy);
    for (const Ref<AI> enemy : _neighbours) {
      if (!_bleed || !enemy || !_bleed->Splash(*enemy, Data().SplashFill, this, Data().SplashLevel)) continue;
      chain->Reached.push_back(enemy);
      _chains[enemy] = {chain, Time::Now() + Data().ChainWindow};
      TrySay(enemy, Data().PopupTextKey);
    }
  }
  Ptr<SplashChain> ChainOf(AI& wounded) {
    _chains.RemoveIf([](const Ref<AI>& enemy, const Link& link) { return !enemy || link.Until < Time::Now(); });
    const Link* link = _chains.Find(&wounded);
    const Ptr<SplashChain> chain = link ? link->Chain : Make<SplashChain>();
    _chains.Remove(&wounded);
    return chain;
  }

  struct Link {
    Ptr<SplashChain> Chain;
    double Until = 0;
  };
  Ref<PlayerBleed> _bleed;
  SwingGuard<bool, Ref<AI>> _bledBefore;
  BladeClaims _claims;
  Table<Ref<AI>, Link> _chains;
  std::vector<Ref<AI>> _neighbours;
};
}  // namespace
REGISTER_TYPE(UM_BeakedBlades_FeastOfRaptors);
