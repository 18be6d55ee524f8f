// The arena's curved knives: when both strike together in a light attack, they hook a shield aside.
#include "game/enemies/framework/blockable_attacker.hpp"
#include "game/mechanics/enemies/enemy_class.hpp"
#include "game/mechanics/pair_weapon/pair_weapon_tracker.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/player.hpp"

namespace {
class UM_ArenaKnives_SicaHook : public WeaponPower<class SicaHookTracker> {
 public:
  static constexpr Name TooltipKey = "arenaknives-sica-hook", PopupTextKey = "arenaknives-sica-hook-popup";

  AnimationTags::Tag HookTags = AnimationTags::Tag::ShieldBreak;

  static bool Hooks(const PlayerAttackStart& start) { return start.IsDoubleStrike && IsLightAttack(start.Kind); }

  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupTextKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey)}; }
  void Describe(Fields& f) override {
    PairWeaponMechanic::Describe(f);
    f("hookTags", HookTags);
  }
};

class SicaHookTracker : public PairWeaponTrackerOf<UM_ArenaKnives_SicaHook>, public IBlockableAttacker {
 public:
  void Blocked(DamageValidationEventArgs& hit) override {
    const auto* move = hit.CustomData.Get<AnimationTags>();
    if (!Data().Carries(Weapon::DataOf(hit.Damager)) || !move || !move->Has(AnimationTags::Tag::ShieldBreak)) return;
    TrySay(EnemyClass::TryGetEnemy(&hit.Sender->Object()), Data().PopupTextKey);
  }

 private:
  void Begin() override {
    Player().Attacker().AttackPlayed.Add(this, [this](PlayerAttackStart& start) {
      if (IsInHand() && Data().Hooks(start)) start.ExtraTags = start.ExtraTags | Data().HookTags;
    });
  }
};
}  // namespace
REGISTER_TYPE(UM_ArenaKnives_SicaHook);
