// The scorpion's spear: each thrust that hurts raises the piercing damage that the enemy takes, for a few seconds.
#include "engine/localisation/upper_case.hpp"
#include "game/combat/character/character_base.hpp"
#include "game/combat/weapons/weapon_mechanic_traits.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/player/player.hpp"

class UM_ScorpionHeavy_SpearPierce : public UniqueMechanic, public IStackingMechanic {
 public:
  static constexpr Name PopupKey = "scorpion-spear-pierce-popup";
  static constexpr float PierceResistPenetrationPerHit = 0.1f, StackDuration = 5;
  static constexpr int MaxStacks = 10;

  void TryStack(CharacterBase& target, const DamageValidationEventArgs& hit) override;

  bool CanStackThisEffects() const override { return true; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line("SpearPierceMechanicsDesc", WithinSentence(KindOfDamage(DamageType::Pierce))),
            Line("SpearPiercePerHit", NumberText(PierceResistPenetrationPerHit, "+0%"), StackDuration),
            Line("SpearPierceMaxPenetration", NumberText(PierceResistPenetrationPerHit * MaxStacks, "+0%"))};
  }
  void Describe(Fields& f) override { f("popupColor", _popupColor); }

 private:
  Color _popupColor = MechanicWords::Gold;
};
REGISTER_TYPE(UM_ScorpionHeavy_SpearPierce);

namespace {
using SpearPierce = UM_ScorpionHeavy_SpearPierce;

// Added to an enemy that the spear has struck. It stays there for the next hit when its stacks have run out.
class SpearPierceStacks : public Component {
 public:
  int Count() const { return _stacks; }
  void Add() {
    _stacks = std::min(_stacks + 1, SpearPierce::MaxStacks);
    _expireTime = Time::Now() + SpearPierce::StackDuration;
    Adders()[DamageType::Pierce].Set(this, float(_stacks) * SpearPierce::PierceResistPenetrationPerHit);
  }
  void OnFrame() override {
    if (_stacks > 0 && Time::Now() >= _expireTime) Clear();
  }

 private:
  ValuesByDamageType& Adders() const { return Find<CharacterBase>()->DamageScaleAdders; }
  void Clear() {
    _stacks = 0;
    ExtraValuesCollection& pierce = Adders()[DamageType::Pierce];
    pierce.Remove(this);
    if (pierce.Count() == 0) Adders().Remove(DamageType::Pierce);
  }

  int _stacks = 0;
  double _expireTime = 0;
};
}  // namespace

void UM_ScorpionHeavy_SpearPierce::TryStack(CharacterBase& target, const DamageValidationEventArgs& hit) {
  const DamageType* type = hit.CustomData.Get<DamageType>();
  if (hit.ModifiedDamage <= 0 || !type || !type->Is(DamageType::Pierce)) return;
  auto& stacks = target.Object().FindOrAdd<SpearPierceStacks>();
  const Ref<Player> hero = hit.Owner ? hit.Owner->Find<Player>() : nullptr;
  if (stacks.Count() > 0 && hero) MechanicWords::TryShow(*hero, this, hit.Sender, PopupKey, _popupColor);
  stacks.Add();
}
