// Tactics: after some hits in a row on the same target, the next one deals more damage.
#include "game/combat/feedback/target_counter_pips.hpp"
#include "game/mechanics/defence/scale_damage_taken.hpp"
#include "game/mechanics/follow_up/follow_up_hits.hpp"
#include "game/mechanics/hoplite_mechanic_tracker.hpp"
#include "game/mechanics/mechanic_words.hpp"
#include "game/player/input/player_target_finder.hpp"
#include "game/player/interaction/interactable_indicator.hpp"

namespace {
class UM_Strategos_Tactics : public HoplitePower<class TacticsTracker> {
 public:
  static constexpr Name TooltipKey = "strategos-tactics", PopupKey = "strategos-tactics-popup";

  int HitsPerStrike = 4;
  float StrikeDamageScale = 2;
  Ptr<Template> PipsTemplate;
  Color PopupColor = MechanicWords::Gold;

  bool CanStackThisEffects() const override { return true; }
  std::vector<Name> LocalizationKeys() const override { return {TooltipKey, PopupKey}; }
  StatLines GetLocalizedStats(Ref<IInventoryItem>) const override {
    return {Line(TooltipKey, HitsPerStrike, Number(StrikeDamageScale))};
  }
  void Describe(Fields& f) override {
    f("hitsPerStrike", HitsPerStrike);
    f("strikeDamageScale", StrikeDamageScale);
    f("pipsTemplate", PipsTemplate);
    f("popupColor", PopupColor);
  }
};

class TacticsTracker : public HopliteMechanicTrackerOf<UM_Strategos_Tactics> {
 public:
  void OnLateFrame() override {
    if (Player().TargetFinder().CurrentIndicator() != _ring) ShowCount();
  }

 private:
  void Begin() override {
    Player().OutgoingDamageValidation.Add(HandlerPlace::Multiply, this, &TacticsTracker::ScaleHit);
    if (!Data().PipsTemplate) return;
    _pips = Clone(Data().PipsTemplate->Root(), Place::Under(Tf())).Find<TargetCounterPips>();
    Own(_pips->Object());
  }

  // Several hits on one target in the same frame count as one.
  void ScaleHit(DamageValidationEventArgs& hit) {
    if (!FollowUpHits::CountsAsHit(hit)) return;
    const bool isSameHit = hit.Sender == _target && _lastHitFrame == Time::Frame();
    if (!isSameHit) Count(hit.Sender);
    if (!_isStrike) return;
    ScaleDamageTaken(hit, Data().StrikeDamageScale);
    MechanicWords::TryShow(Player(), &Mechanic(), hit.Sender, UM_Strategos_Tactics::PopupKey, Data().PopupColor, false);
  }

  void Count(Ref<HealthBase> target) {
    if (std::exchange(_target, target) != target) _hits = 0;
    _lastHitFrame = Time::Frame();
    _isStrike = ++_hits >= Data().HitsPerStrike;
    if (_isStrike) _hits = 0;
    ShowCount(_isStrike);
  }

  void ShowCount(bool isStrike = false) {
    const PlayerTargetFinder& finder = Player().TargetFinder();
    _ring = finder.CurrentIndicator();
    if (!_pips) return;
    if (!_ring) {
      _pips->Hide();
      return;
    }
    const bool isStudied = _target && _target == finder.CurrentTarget();
    _pips->Set(_ring->Tf(), isStudied ? _hits : 0, Data().HitsPerStrike, 0,
               isStrike && isStudied ? Data().HitsPerStrike : 0);
  }

  Ref<TargetCounterPips> _pips;
  Ref<InteractableIndicator> _ring;  // the ring on which the pips were last shown
  Ref<HealthBase> _target;
  int _hits = 0;  // in a row on _target, since the last strike
  std::optional<uint64_t> _lastHitFrame;
  bool _isStrike = false;
};
}  // namespace
REGISTER_TYPE(UM_Strategos_Tactics);
