// The commander's shield: a block that would break the hero's guard succeeds, and restores some of his stamina.
#include "engine/assets/asset_ref.hpp"
#include "game/combat/feedback/damage_popup.hpp"
#include "game/combat/health/stamina.hpp"
#include "game/mechanics/effects/minotaur_mechanic_fx.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/player_unique_mechanics.hpp"
#include "game/mechanics/powers/shields/shield_tracker.hpp"

namespace {
class UM_Commander_CloseRanks : public HoplitePower<class CloseRanksTracker> {
 public:
  static constexpr Name TooltipKey = "commander-close-ranks", PopupKey = "commander-close-ranks-popup";

  float StaminaRestore = 0.4f;  // of the whole pool
  float Cooldown = 30;
  float FreeBlockWindow = 0.5f;  // seconds in which blocks cost nothing
  Color PopupColor = MechanicWords::Gold;
  AssetRef<Template> RingVfx;
  float RingVfxLifetime = 3;
  AssetRef<AudioEffect> RallySfx;

  bool CanStackThisEffects() const override { return true; }
  bool HasReadyPip() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, Percent(StaminaRestore), NumberText(Cooldown, "0.#"))};
  }
  void Describe(Fields& f) override {
    f("staminaRestore", StaminaRestore);
    f("cooldown", Cooldown);
    f("freeBlockWindow", FreeBlockWindow);
    f("popupColor", PopupColor);
    f("ringVfx", RingVfx);
    f("ringVfxLifetime", RingVfxLifetime);
    f("rallySfx", RallySfx);
  }
};

class CloseRanksTracker : public ShieldTracker<UM_Commander_CloseRanks> {
 public:
  void OnFrame() override {  // enabled only while blocks are free
    if (Time::Now() >= _freeBlocksUntil) EndFreeBlocks();
  }

 private:
  void Begin() override {
    SetEnabled(false);
    Blocker().LowStaminaBlockRescues.Set(this, &CloseRanksTracker::Rescues);
    OnEnd([this] { EndFreeBlocks(); });
  }

  bool Rescues(const LowStaminaBlock& block) {
    MechanicCooldowns& cooldowns = Player().UniqueMechanics().Cooldowns;
    if (!IsCarriedBy(block.Shield) || block.Shield != ShieldInHand()) return false;
    if (cooldowns.IsActive(&Data()) || !Player().Health()->IsAlive()) return false;

    Stamina& stamina = Player().Stamina();
    stamina.Heal(CeilToInt(Data().StaminaRestore * float(stamina.MaxValue())));
    cooldowns.Start(&Data(), Data().Cooldown);
    StartFreeBlocks();
    PlayFx();
    return true;
  }

  MechanicScaler& BlockPrice() const { return Player().Stats().StaminaPriceScaler(StaminaAction::Block); }
  void StartFreeBlocks() {
    _freeBlocksUntil = Time::Now() + Data().FreeBlockWindow;
    BlockPrice().Set(&Data(), 0);
    SetEnabled(true);
  }
  void EndFreeBlocks() {
    SetEnabled(false);
    BlockPrice().Remove(&Data());
  }

  void PlayFx() const {
    const Vec3 place = Tf().Position();
    DamagePopup::SpawnWord(Player().Health(), Data().Text(Data().PopupKey), Data().PopupColor);
    MinotaurMechanicFx::PlaySfx(Data().RallySfx, place);
    MinotaurMechanicFx::SpawnVfx(Data().RingVfx, {place}, Data().RingVfxLifetime);
  }

  double _freeBlocksUntil = 0;
};
}  // namespace
REGISTER_TYPE(UM_Commander_CloseRanks);
