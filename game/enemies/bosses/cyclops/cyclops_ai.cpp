#include "game/enemies/bosses/cyclops/cyclops_ai.hpp"

#include "engine/data/types.hpp"
#include "game/core/random_picks.hpp"

REGISTER_TYPE(CyclopsAi);

namespace {
constexpr Name CyclopsScream = "Ready";
constexpr Name Stomps[]{"Attack_Stomp_1", "Attack_Stomp_2"};
constexpr Name Fists[]{"ElementalGolem-Attack_1", "ElementalGolem-Attack_2"};
constexpr Name Slams[]{"combo-1", "combo-2", "combo-3"};
constexpr Name Sweeps[]{"Attack_1-1", "Attack_1-2"}, Swings[]{"Attack_2-1", "Attack_2-2"};
constexpr int LeastScreamPause = 15, MostScreamPause = 24;  // seconds
}  // namespace

class CyclopsAi::State_Attack : public StateOf<CyclopsAi, ComboAttack> {
 public:
  using StateOf::StateOf;

 private:
  static constexpr Tag SlamsDown = Tag::HeavyAttack | Tag::SlamDown, ThrowsBack = Tag::HeavyAttack | Tag::LaunchBack;
  static constexpr Combo ComboNear{.Blows = Stomps, .Throws = SlamsDown, .Overlap = 0.5f, .LastOverlap = 0.5f};
  static constexpr Combo ComboMid{.Blows = Fists, .Throws = SlamsDown, .Overlap = 0.5f, .LastOverlap = 0.5f};
  static constexpr Combo Combo1{.Blows = Sweeps, .Throws = ThrowsBack, .Overlap = 0.5f, .LastOverlap = 0.5f};
  static constexpr Combo Combo1FromAfar{.Blows = Sweeps, .Throws = ThrowsBack};
  static constexpr Combo Combo2{.Blows = Swings};

  void Enter(StateBase* lastState) override {
    StateOf::Enter(lastState);
    _screamCd = Random::Int(LeastScreamPause, MostScreamPause + 1);
  }

  void Choose() override {
    const float distance = DistanceToTarget();
    const bool isNear = distance <= Ai()._attackRangeNear, isFar = !isNear && distance > Ai()._attackRangeMid;
    if (_screamAttackTimer.IsFired(_screamCd))
      Begin(CyclopsScream, Tag::None, QuickTurnSeconds);
    else if (IsStrong())
      Begin(isNear ? Either(0.65f, ComboNear, ComboMid) : isFar ? Combo2 : ComboMid);
    else if (Random::Value() < (isFar ? 0.3f : 0.5f))
      Slam(isFar ? AnimationList(Slams) : AnimationList(Slams).last(2));
    else if (isFar)
      Begin(Combo1FromAfar);
    else
      Begin(isNear ? Either(0.65f, ComboNear, ComboMid) : Either(0.65f, ComboMid, Combo1));
  }

  void Slam(AnimationList from) { Begin(RandomItem(from), SlamsDown, TurnSeconds()); }
  static const Combo& Either(float chanceOfFirst, const Combo& first, const Combo& second) {
    return Random::Value() < chanceOfFirst ? first : second;
  }

  bool IsStrong() const { return Ai()._health->NormalizedValue() > 0.5f; }
  int Length(int most) const override { return LengthWhenHurt(most); }
  float TurnSeconds() const override { return IsStrong() ? 1 : QuickTurnSeconds; }

  UpdateTimer _screamAttackTimer;
  int _screamCd = 0;
};

void CyclopsAi::SetUpStates(StateMachine& stateMachine) {
  stateMachine.AddState<State_IdleStill>(Name("Idle"));
  stateMachine.AddState<State_Alert>();
  stateMachine.AddState<State_Chase>(Name("Run"));
  stateMachine.AddState<ComboBattle>(_arms);
  stateMachine.AddState<State_Attack>(_arms, Name("hit-cyclops"));
}

void CyclopsAi::Describe(Fields& f) {
  HeavyBoss::Describe(f);
  f("attackRangeNear", _attackRangeNear);
  f("attackRangeMid", _attackRangeMid);
  _scream.Describe(f);
  f("disableOnDeath", _disableOnDeath);
}

void CyclopsAi::OnCreated() {
  HeavyBoss::OnCreated();
  _scream.SetUp(*_ai);
}

void CyclopsAi::OnFirstFrame() {
  HeavyBoss::OnFirstFrame();
  _scream.AddStatuses();
}

void CyclopsAi::Scream() {
  HeavyBoss::Scream();
  _scream.Play();
}

void CyclopsAi::Collapse(const DamageTakenEventArgs& death) {
  for (const auto object : _disableOnDeath)
    if (object) object->SetActive(false);
  HeavyBoss::Collapse(death);
}
