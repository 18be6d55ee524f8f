// Animals and people who stand about. Their animations start at random points, so that copies don't move in step.
#include "engine/animation/animator.hpp"
#include "engine/data/types.hpp"
#include "game/animation/character_animator.hpp"
#include "game/core/random_picks.hpp"

// Plays one of the given states, from a random point in it.
class AnimatorRandomAnimation : public Component {
 public:
  void OnFirstFrame() override {
    if (_stateNames.empty()) return;
    const Name state = RandomItem(_stateNames);
    _animator->Play(state, 0, Random::Value());
  }

  void Describe(Fields& f) override {
    f("animator", _animator, Fill::Child);
    f("stateNames", _stateNames);
  }

 private:
  Ref<Animator> _animator;
  std::vector<Name> _stateNames;
};
REGISTER_TYPE(AnimatorRandomAnimation);

// Plays the given state, from a random point in it.
class AnimatorRandomStart : public Component {
 public:
  void OnFirstFrame() override { _animator->Play(_stateName, 0, Random::Value()); }

  void Describe(Fields& f) override {
    f("animator", _animator, Fill::Child);
    f("stateName", _stateName);
  }

 private:
  Ref<Animator> _animator;
  Name _stateName;
};
REGISTER_TYPE(AnimatorRandomStart);

// Stands idle, and now and then does one of six other things.
class BullProp : public Component {
 public:
  void OnFirstFrame() override { TakeBreaks().Detach(); }
  void OnFrame() override { _animator->Play(Idle); }  // refused while a break has locked the layer
  void Describe(Fields& f) override { f("animator", _animator, Fill::Child); }

 private:
  static constexpr Name Idle = "idle";

  Task<> TakeBreaks() {
    constexpr int Breaks = 6;
    constexpr float ShortestRest = 15, LongestRest = 30;
    _animator->Play(Idle);
    _animator->Animator().Play(Idle, 0, Random::Value());
    for (float rest = Random::Float(0, ShortestRest);; rest = Random::Float(ShortestRest, LongestRest)) {
      co_await Wait::Seconds(rest, this);
      co_await _animator->PlayLocked(Name(fmt::format("idle-break-{}", Random::Int(1, Breaks + 1))))->WaitForExit();
    }
  }

  Ref<CharacterAnimator> _animator;
};
REGISTER_TYPE(BullProp);
