// The ring of Ares: the hero's blows win back the health that he has just lost.
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/powers/rings/ring_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/services/facade.hpp"
#include "game/ui/windows/hud/bars/ui_health_bar.hpp"
#include "game/ui/windows/hud/controls/ui_controls.hpp"

namespace {
class UM_Ares : public HoplitePower<class AresHealthTracker> {
 public:
  static constexpr Name PopupKey = "ring-ares-popup";
  static constexpr float HealPerHit = 8, ShrinkingDelay = 3, ShrinkingDuration = 5;

  static int HealOf(float shownHealth, float health) { return RoundToInt(std::min(shownHealth - health, HealPerHit)); }

  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("ring-ares-restore-hp", Number(HealPerHit)),
            Line("ring-ares-timings", Number(ShrinkingDelay), Number(ShrinkingDuration))};
  }
};

// The hero can win back the part that the health bar still shows behind his present health.
class AresHealthTracker : public RingTracker<UM_Ares> {
  void Begin() override {
    Player().Attacker().OnHit.Add(this, &AresHealthTracker::OnHit);
    OnEnd([this] { UpdateTimings(); });
    Start().Detach();
  }
  Task<> Start() {
    co_await Wait::Until(this, [] { return bool(Facade::UIControls); });
    UpdateTimings();
  }

  void UpdateTimings() {
    constexpr float UsualDelay = 2, UsualDuration = 0.5f;
    if (!Facade::UIControls) return;
    const bool isWorn = Player().UniqueMechanics().Has<UM_Ares>();
    UIHealthBar& bar = Facade::UIControls->HealthBar();
    bar.ShrinkingDelay = isWorn ? UM_Ares::ShrinkingDelay : UsualDelay;
    bar.ShrinkingDuration = isWorn ? UM_Ares::ShrinkingDuration : UsualDuration;
  }

  void OnHit(const Weapon::HitArgs&) {
    if (!Facade::UIControls) return;
    const UIHealthBar& bar = Facade::UIControls->HealthBar();
    for (int ring = 0; ring < Users(); ++ring) Restore(UM_Ares::HealOf(bar.MovedValue(), bar.Value()));
  }
  void Restore(int healBy) {
    if (healBy <= 0) return;
    Player().Health()->Heal(healBy);
    MechanicWords::TryShowOnHero(Player(), &Mechanic(), UM_Ares::PopupKey);
  }
};
}  // namespace
REGISTER_TYPE(UM_Ares);
