/*
 * Binds the HUD's bars and weapon icons to the player's state: each part subscribes to change
 * events and then shows the current state once, so nothing here runs per frame. A pool writes its
 * maximum, locked maximum and value to its bar. On top of that, the stamina bar reflects
 * exhaustion, and the widths of the health and overflow bars are derived from other bars. Which
 * attack icon is shown depends on whether a bow is equipped.
 */
#include "game/ui/windows/hud/controls/ui_controls.hpp"

#include "engine/data/types.hpp"
#include "engine/ui/ui_rect.hpp"
#include "game/combat/health/energy_shield.hpp"
#include "game/combat/health/health.hpp"
#include "game/combat/health/mana.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/masteries/spirit/spirit_mastery_data.hpp"
#include "game/player/defence/player_exhaustion.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/player.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/scheduler.hpp"
#include "game/ui/windows/hud/bars/ui_health_bar.hpp"
#include "game/ui/windows/masteries/ui_mastery_skills_slots_selection_panel.hpp"

REGISTER_TYPE(UIControls);

namespace {
float WidthOf(const UIHealthBar& bar) { return bar.Find<UiRect>()->Length(Axis::X); }
void SetWidth(UIHealthBar& bar, float width) { bar.Find<UiRect>()->SetLength(Axis::X, width); }

void Follow(HealthBase& pool, UIHealthBar& bar) {
  // The handlers keep references to both arguments, so the pool and the bar must live as long as
  // the subscriptions do.
  auto showAll = [&pool, &bar](auto&&...) {
    bar.SetMaxValue(float(pool.MaxValue()));
    bar.SetLockedMaxValue(float(pool.LockedMaxValue()));
    bar.SetValue(float(pool.Value()));
  };
  pool.ValueChanged.Add(&bar, [&pool, &bar](const HpChangedEventArgs&) { bar.SetValue(float(pool.Value())); });
  pool.MaxValueChanged.Add(&bar, showAll);
  pool.LockedMaxValueChanged.Add(&bar, showAll);
  // The events only report later changes, so the present state has to be pushed once by hand.
  showAll();
}

// Like Follow, but hides the bar while the maximum of its pool is 0: not every hero has these pools.
void FollowWhileThere(HealthBase& pool, UIHealthBar& bar) {
  auto showIfThere = [&pool, &bar](auto&&...) { bar.Object().SetActive(pool.MaxValue() > 0); };
  Follow(pool, bar);
  pool.MaxValueChanged.Add(&bar, showIfThere);
  showIfThere();
}
}  // namespace

void UIControls::Describe(Fields& f) {
  f("healthBar", _healthBar, Fill::Required);
  f("staminaBar", _staminaBar, Fill::Required);
  f("manaBar", _manaBar, Fill::Required);
  f("energyShieldBar", _energyShieldBar, Fill::Required);
  f("energyShieldOverflow", _energyShieldOverflow, Fill::Required);
  f("iconHeavyAttack", _iconHeavyAttack, Fill::Required);
  f("iconAim", _iconAim, Fill::Required);
  f("slotsPanel", _slotsPanel, Fill::Required);
}

void UIControls::OnFirstFrame() {
  Facade::UIControls = this;
  Follow(*Facade::Player->Health(), *_healthBar);
  FollowStamina();
  Follow(Facade::Player->ManaPool(), *_manaBar);
  FollowEnergyShield();
  FollowWeapons();
}

void UIControls::FollowStamina() {
  HealthBase& stamina = Facade::Player->Stamina();
  PlayerExhaustion& exhaustion = Facade::Player->Exhaustion();
  auto update = [this](auto&&...) { UpdateStaminaExhaustion(); };
  Follow(stamina, *_staminaBar);
  stamina.MaxValueChanged.Add(this, update);
  stamina.LockedMaxValueChanged.Add(this, update);
  exhaustion.IsExhaustedChanged.Add(this, update);
  exhaustion.IsOnLastUseChanged.Add(this, update);
  // Flash and shake belong to this event and not to the state: if the hero is already exhausted
  // when the HUD starts, the bar only gets its colour and its mark.
  exhaustion.ExhaustionStarted.Add(this, [this](PlayerExhaustion& look) {
    _staminaBar->FlashFill(look.ExhaustedFlashColor, look.BarColor, look.ExhaustedShakeDuration);
    _staminaBar->Shake(look.ExhaustedShakeDuration, look.ExhaustedShakeStrength);
  });
  UpdateStaminaExhaustion();
}

void UIControls::UpdateStaminaExhaustion() {
  using enum StaminaBarState;
  const PlayerExhaustion& exhaustion = Facade::Player->Exhaustion();
  // Exhaustion wins when both conditions hold.
  const StaminaBarState state = exhaustion.IsExhausted() ? Exhausted : exhaustion.IsOnLastUse() ? LastUse : Normal;
  // The mark is handled before the check for an unchanged state, so that a new maximum or locked
  // maximum sets it again while the hero stays exhausted.
  if (state == Exhausted)
    _staminaBar->ShowThresholdMark(exhaustion.RecoveryValue(), exhaustion.RecoveryMarkColor);
  else
    _staminaBar->HideThresholdMark();

  // The stored state starts as nullopt, so the first call gets past this line. Later calls with
  // the same state stop here, which keeps a running blink from being started again.
  if (std::exchange(_staminaBarState, state) == state) return;
  switch (state) {
    case Normal: _staminaBar->ResetFillColor(); return;
    case LastUse: _staminaBar->BlinkFill(exhaustion.LastUseBlinkColor, exhaustion.LastUseBlinkPeriod); return;
    case Exhausted: _staminaBar->SetFillColor(exhaustion.BarColor); return;
  }
}

void UIControls::FollowEnergyShield() {
  HealthBase &shield = Facade::Player->EnergyShield(), &overflow = Facade::Player->EnergyShieldOverflow();
  auto fitOverflow = [this](auto&&...) { UpdateOverflowWidth(); };
  FollowWhileThere(shield, *_energyShieldBar);
  FollowWhileThere(overflow, *_energyShieldOverflow);
  shield.MaxValueChanged.Add(this, fitOverflow);
  overflow.MaxValueChanged.Add(this, fitOverflow);
  // Without this mastery data the health bar's width is set just once, at the end of this method.
  if (const auto spirit = Facade::GetMasteryData<SpiritMasteryData>()) {
    spirit->EnergyShieldAsHp->StoreMasterySkill().Level.ValueChanged.Add(this,
                                                                         [this](auto&&...) { UpdateHealthWidth(); });
    spirit->GhostVitality->StoreMasterySkill().Level.ValueChanged.Add(this, fitOverflow);
  }
  UpdateHealthWidth();
  UpdateOverflowWidth();
}

void UIControls::UpdateHealthWidth() { SetWidth(*_healthBar, WidthOf(*_staminaBar)); }

// Makes a point of the overflow as wide as a point of the shield.
void UIControls::UpdateOverflowWidth() {
  // With a shield maximum of 200, an overflow maximum of 50 and a shield bar 300 wide, the
  // overflow becomes 300 * 50 / 200 = 75 wide. A shield maximum of 0 gives width 0 and avoids the
  // division.
  const float shield = float(Facade::Player->EnergyShield().MaxValue());
  const float overflow = float(Facade::Player->EnergyShieldOverflow().MaxValue());
  SetWidth(*_energyShieldOverflow, shield > 0 ? WidthOf(*_energyShieldBar) * overflow / shield : 0);
}

void UIControls::FollowWeapons() {
  auto schedule = [this](auto&&...) { Scheduler::Schedule(this, &UIControls::LeftArmChanged); };
  for (PlayerEquipment::Slot* slot : Facade::Player->Equipment().HeroWeaponSlots()) {
    slot->EquippedItemChanged.Add(this, schedule);
    slot->ActiveSelfChanged.Add(this, schedule);
  }
  LeftArmChanged();
}

void UIControls::LeftArmChanged() {
  const bool isBow = Facade::Player->Equipment().IsBow();
  // Exactly one of the two icons is on at a time.
  _iconAim->SetActive(isBow);
  _iconHeavyAttack->SetActive(!isBow);
}
