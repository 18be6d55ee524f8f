// The run of Marathon: an attack out of a sprint knocks the struck enemy down.
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/player/attack/player_attacker.hpp"

namespace {
class UM_Strategos_MarathonRun : public HoplitePower<class MarathonRunTracker> {
 public:
  static constexpr Name TooltipKey = "strategos-marathon-run", PopupKey = "strategos-marathon-run-popup";

  AnimationTags::Tag KnockdownTags = AnimationTags::Tag::HeavyAttack | AnimationTags::Tag::LaunchBack;

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override { return {Line(TooltipKey)}; }
  void Describe(Fields& f) override { f("knockdownTags", KnockdownTags); }
};

class MarathonRunTracker : public HopliteMechanicTrackerOf<UM_Strategos_MarathonRun> {
  void Begin() override {
    Player().Attacker().AttackStarting.Add(HandlerPlace::Add, this, &MarathonRunTracker::OnAttackStarting);
    CharacterBase::S_KnockedDown.Add(this, &MarathonRunTracker::OnKnockedDown);
    CharacterBase::S_KnockedDownAgain.Add(this, &MarathonRunTracker::OnKnockedDown);
  }

  void OnAttackStarting(PlayerAttackStart& start) {
    if (start.Kind != PlayerAttackKind::Sprint && !start.IsSprinting) return;
    start.ExtraTags = start.ExtraTags | Data().KnockdownTags;
    start.HitData.Add(_wordTag);
  }
  void OnKnockedDown(CharacterBase&, const DamageTakenEventArgs& hit) {
    if (hit.Owner == &Object() && hit.ValidationArgs && MechanicWords::Carries(hit.CustomData(), _wordTag))
      MechanicWords::TryShow(Player(), &Mechanic(), hit.Sender, UM_Strategos_MarathonRun::PopupKey);
  }

  const Ptr<MechanicWordTag> _wordTag = Make<MechanicWordTag>();
};
}  // namespace
REGISTER_TYPE(UM_Strategos_MarathonRun);
