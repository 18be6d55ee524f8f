// The spider dagger: a web grows around the legs of regular enemies that it hits, and holds them where they are.
#include "game/mechanics/effects/leg_webs.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/enemies/enemy_reactions.hpp"
#include "game/mechanics/enemies/timed_enemy_states.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/mechanics/statuses/enemy_facing_lock.hpp"

namespace {
class UM_SpiderDagger_Web : public WeaponPower<class WebTracker> {
 public:
  static constexpr Name TooltipKey = "spider-dagger-web", PopupTextKey = "spider-dagger-web-popup", WebKey = "web";

  float Duration = 3, PerEnemyCooldown = 10;  // seconds, both from the start of a web
  AssetRef<AudioEffect> WebSfx;
  LegWebLook Look{{0.9f, 0.89f, 0.86f, 1}, 0.4f};

  static bool CanWeb(AI& enemy) { return EnemyReactions::CanSnare(&enemy) && !enemy.IsRooted(); }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Number(Duration), Number(PerEnemyCooldown))};
  }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("duration", Duration);
    f("perEnemyCooldown", PerEnemyCooldown);
    f("webSfx", WebSfx);
    f("look", Look);
  }
};

class WebTracker : public PairWeaponTrackerOf<UM_SpiderDagger_Web> {
 public:
  void OnFrame() override { _looks->Tick(); }
  void OnLateFrame() override { _looks->LateTick(); }

 private:
  void Begin() override {
    _looks = std::make_unique<LegWebs>(Data().Look);
    OnEnd([this] { _looks->Dispose(); });
    ListenToWeaponHits({this, &WebTracker::OnHit});
  }

  void OnHit(const Weapon::HitArgs&, AI& enemy) {
    PerEnemyTimer& rests = Memory().Timer(Data().WebKey);
    if (!Data().CanWeb(enemy) || !rests.IsReady(&enemy) || !_webs.TryStart(&enemy, Data().Duration)) return;
    rests.Start(&enemy, Data().PerEnemyCooldown);
    TrySay(&enemy, Data().PopupTextKey);
    MinotaurMechanicFx::PlaySfx(Data().WebSfx, enemy.Tf().Position());
    _looks->Show(&enemy);
  }

  bool Web(AI& enemy) {
    enemy.RootHold().Activate(EnemyStateKey());
    EnemyFacingLock::Lock(&enemy, EnemyStateKey(), enemy.Tf().Rotation());
    return true;
  }
  void Release(AI& enemy) {
    EnemyFacingLock::Unlock(&enemy, EnemyStateKey());
    enemy.RootHold().TryDeactivate(EnemyStateKey());
    _looks->Fade(&enemy);
  }

  std::unique_ptr<LegWebs> _looks;
  TimedEnemyStates _webs{this, {this, &WebTracker::Web}, {this, &WebTracker::Release}};
};
}  // namespace
REGISTER_TYPE(UM_SpiderDagger_Web);
