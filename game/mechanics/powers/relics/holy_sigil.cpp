// The holy sigil: a heavy counter, or a heavy blow out of a dodge, frees the hero from most effects of the elements.
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/over_time/elemental_dot.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_HolySigil_Katharsis : public WeaponPower<class KatharsisTracker> {
 public:
  static constexpr Name TooltipKey = "holy-sigil-katharsis", PopupKey = "holy-sigil-katharsis-popup";

  float Cooldown = 8, WardDuration = 3;
  Color PopupColor{1, 0.92f, 0.62f, 1};
  AssetRef<Template> CleanseVfx;
  float CleanseVfxLifetime = 3;
  AssetRef<AudioEffect> CleanseSfx;

  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Cooldown), Number(WardDuration))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("cooldown", Cooldown);
    f("wardDuration", WardDuration);
    f("popupColor", PopupColor);
    f("cleanseVfx", CleanseVfx);
    f("cleanseVfxLifetime", CleanseVfxLifetime);
    f("cleanseSfx", CleanseSfx);
  }
};

class KatharsisTracker : public PairWeaponTrackerOf<UM_HolySigil_Katharsis> {
  void Begin() override {
    CollectStatuses();
    PlayerAttacker& attacker = Player().Attacker();
    attacker.AttackStarting.Add(HandlerPlace::Judge, this, [this](PlayerAttackStart&) { _armed = nullptr; });
    attacker.AttackPlayed.Add(this, &KatharsisTracker::OnAttackPlayed);
    attacker.OnHit.Add(this, &KatharsisTracker::OnHit);
    OnEnd([this] { RemoveWard(); });
  }

  void CollectStatuses() {  // all but poison and petrification
    ::Player& hero = Player();
    const std::array<ADot*, 8> washable{&hero.Implementation(IFlammable{}),
                                        &hero.Implementation(IElectriciable{}),
                                        &hero.Implementation(IWet{}),
                                        &hero.Implementation(IFreezable{}),
                                        &hero.Implementation(IWindable{}),
                                        &hero.Implementation(IRootable{}),
                                        &hero.Stunable(),
                                        &hero.Fatigueable()};
    for (ADot* status : washable)
      if (auto* elemental = As<ElementalDotBase>(status)) _statuses.push_back(elemental);
  }

  void OnAttackPlayed(PlayerAttackStart& start) {
    const bool isAnswer = start.Kind == PlayerAttackKind::Heavy && (start.IsCounter() || start.IsAfterDodge);
    _armed = isAnswer && Data().Swings(start) ? &start : nullptr;
  }

  void OnHit(const Weapon::HitArgs& hit) {
    if (!_armed || _armed != PlayingAttack()) return;
    const bool isOurs = hit.Weapon && (_armed->IsDoubleStrike || Data().IsDealtBy(hit.Weapon));
    if (!isOurs || !hit.Damaged || !hit.Health || !EnemyClass::IsFoe(hit.Health->Find<AI>())) return;
    _armed = nullptr;  // one try for each attack
    if (IsCoolingDown() || !Cleanse()) return;
    StartCooldown(Data().Cooldown);
    Ward().Detach();
    ShowCleanse();
  }

  bool Cleanse() {
    bool isCleansed = false;
    for (const auto status : _statuses) {
      if (!status->IsActive()) continue;
      status->Stop();
      isCleansed = true;
    }
    if (Player().IsRooted()) {
      Player().ClearRoot();
      isCleansed = true;
    }
    for (const auto status : _statuses)  // even those that have only begun to build up
      if (const auto pool = status->ElementalHpBase()) pool->Restore();
    return isCleansed;
  }

  Task<> Ward() {
    const int ward = ++_ward;
    for (const auto status : _statuses) status->Immunities[this] = {};
    co_await Wait::Seconds(Data().WardDuration, this);
    if (ward == _ward) RemoveWard();  // otherwise a later ward still runs
  }
  void RemoveWard() const {
    for (const auto status : _statuses)
      if (status) status->Immunities.Remove(this);
  }

  void ShowCleanse() const {
    DamagePopup::SpawnWord(Player().Health(), Data().Text(Data().PopupKey), Data().PopupColor);
    MinotaurMechanicFx::PlaySfx(Data().CleanseSfx, Tf().Position());
    MinotaurMechanicFx::SpawnVfx(Data().CleanseVfx, &Player().CoinsAttractPoint(), Data().CleanseVfxLifetime);
  }

  std::vector<Ref<ElementalDotBase>> _statuses;
  Ptr<PlayerAttackStart> _armed;  // the attack that may cleanse
  int _ward = 0;
};
}  // namespace
REGISTER_TYPE(UM_HolySigil_Katharsis);
