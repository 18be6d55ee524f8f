// Shield bash: the last blow of a combo is struck with the shield, and lays its victim on the ground.
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"

namespace {
class UM_Murmillo_ShieldBash : public HoplitePower<class ShieldBashTracker> {
 public:
  static constexpr Name TooltipKey = "murmillo-shield-bash", PopupKey = "murmillo-shield-bash-popup";

  Name Animation = "shield_off_light_attack_03";
  float DamageScale = 2;
  AnimationTags::Tag Tags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::SlamDown;
  Color PopupColor = MechanicWords::Gold;

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> HeroAnimationStates() const override { return {Animation}; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey, Number(DamageScale))}; }
  void Describe(Fields& f) override {
    f("animation", Animation);
    f("damageScale", DamageScale);
    f("tags", Tags);
    f("popupColor", PopupColor);
  }
};

class ShieldBashTracker : public HopliteMechanicTrackerOf<UM_Murmillo_ShieldBash> {
  void Begin() override {
    Player().Attacker().AttackStarting.Add(HandlerPlace::Swap, this, &ShieldBashTracker::OnAttackStarting);
    Player().Attacker().OnHit.Add(this, &ShieldBashTracker::OnHit);
  }

  void OnAttackStarting(PlayerAttackStart& start) {
    const Ref<WeaponData> chosen = start.ChosenWeapon ? start.ChosenWeapon->Data() : nullptr;
    if (start.IsCancelled || !start.IsLastComboStep() || !chosen || chosen->IsShield()) return;
    const Ref<Weapon> shield = ShieldInHand();
    if (!shield) return;
    start.Weapon = shield;
    start.Hand = WeaponData::Hand::Left;
    start.Animation = Data().Animation;
    start.DamageScale *= Data().DamageScale;
    start.ExtraTags = start.ExtraTags | Data().Tags;
    start.HitData.Add(Make<KickAttackTag>(Tf().Forward()));
    start.HitData.Add(_word);
  }
  Ref<Weapon> ShieldInHand() const {
    const PlayerEquipmentSlot* left = Player().Equipment().ActiveLeftArmSlot();
    const Ref<Weapon> held = left ? left->Instance().As<Weapon>() : nullptr;
    return held && held->Data() && held->Data()->IsShield() ? held : nullptr;
  }

  void OnHit(const Weapon::HitArgs& hit) {
    if (MechanicWords::TryGetPlayer(hit) && MechanicWords::Carries(hit.Weapon->AttackHitData, _word))
      MechanicWords::TryShow(Player(), &Mechanic(), hit.Health, Data().PopupKey, Data().PopupColor, false);
  }

  const Ptr<MechanicWordTag> _word = Make<MechanicWordTag>();
};
}  // namespace
REGISTER_TYPE(UM_Murmillo_ShieldBash);
