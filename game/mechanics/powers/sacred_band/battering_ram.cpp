// The battering ram: the hero answers a blocked blow with the shield that has this power.
#include "game/combat/weapons/weapon.hpp"
#include "game/core/collection_extensions.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/player/animation/hero_animation_preload.hpp"
#include "game/player/attack/kick_tags.hpp"
#include "game/player/attack/player_attacker.hpp"
#include "game/player/equipment/player_equipment.hpp"
#include "game/player/input/player_target_finder.hpp"

namespace {
class UM_SacredBand_BatteringRam : public HoplitePower<class BatteringRamTracker>, public IHandsInReach {
 public:
  using Hand = WeaponData::Hand;
  static constexpr Name TooltipKey = "sacredband-battering-ram", PopupKey = "sacredband-battering-ram-popup";

  Name RightHandAnimation = "shield_main_roll_attack_01_release",
       LeftHandAnimation = "shield_main_roll_attack_01_release 0";
  float DamageScale = 1;
  AnimationTags::Tag ExtraTags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::LaunchBack;

  bool Rams(Ref<const WeaponData> weapon) const {
    return weapon && weapon->IsShield() && Contains(weapon->UniqueMechanics(), Ref<const UniqueMechanic>(this));
  }

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> HeroAnimationStates() const override { return {RightHandAnimation, LeftHandAnimation}; }
  std::vector<PlayerHands::HeldWeapon> StrikingWeapons(const PlayerHands& hands) const override {
    if (Rams(hands.Left)) return {{hands.Left, Hand::Left}};
    if (Rams(hands.Right)) return {{hands.Right, Hand::Right}};
    return {};
  }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey)}; }
  void Describe(Fields& f) override {
    f("rightHandAnimation", RightHandAnimation);
    f("leftHandAnimation", LeftHandAnimation);
    f("damageScale", DamageScale);
    f("extraTags", ExtraTags);
  }
};

class BatteringRamTracker : public HopliteMechanicTrackerOf<UM_SacredBand_BatteringRam> {
  using Hand = WeaponData::Hand;

  void Begin() override {
    Player().Attacker().AttackStarting.Add(HandlerPlace::Swap, this, &BatteringRamTracker::OnAttackStarting);
    Player().Attacker().OnHit.Add(this, &BatteringRamTracker::OnHit);
  }

  void OnAttackStarting(PlayerAttackStart& start) {
    if (!start.IsCounterAttack) return;
    PlayerEquipment& equipment = Player().Equipment();
    if (const auto left = RamShield(equipment.ActiveLeftArmSlot()))
      Ram(start, *left, Hand::Left);
    else if (const auto right = RamShield(equipment.ActiveRightArmSlot()))
      Ram(start, *right, Hand::Right);
  }
  Ref<Weapon> RamShield(const IEquipmentSlot* arm) const {
    const Ref<Weapon> held = arm ? arm->Instance().As<Weapon>() : nullptr;
    return held && Data().Rams(held->Data()) ? held : nullptr;
  }

  void Ram(PlayerAttackStart& start, Weapon& shield, Hand hand) {
    start.Weapon = &shield;
    start.Hand = hand;
    start.AttackType = WeaponData::AttackType::Light;
    start.Animation = hand == Hand::Left ? Data().LeftHandAnimation : Data().RightHandAnimation;
    start.DamageScale *= Data().DamageScale;
    start.ExtraTags = start.ExtraTags | Data().ExtraTags;
    start.HitData.Add(Make<KickAttackTag>(StrikeDirection()));
    start.HitData.Add(_wordTag);
  }
  Vec3 StrikeDirection() const {
    constexpr float PointBlank = 0.1f;
    const Ref<Collider> target = Player().TargetFinder().CurrentTargetCollider();
    const Vec3 way = target ? Flat(target->Tf().Position() - Tf().Position()) : Vec3::Zero;
    return Length(way) > PointBlank ? Normalized(way) : Tf().Forward();
  }

  void OnHit(const Weapon::HitArgs& hit) {
    if (MechanicWords::TryGetPlayer(hit) && MechanicWords::Carries(hit.Weapon->AttackHitData, _wordTag))
      MechanicWords::TryShow(Player(), &Mechanic(), hit.Health, UM_SacredBand_BatteringRam::PopupKey);
  }

  const Ptr<MechanicWordTag> _wordTag = Make<MechanicWordTag>();
};
}  // namespace
REGISTER_TYPE(UM_SacredBand_BatteringRam);
