// Holds an enemy where it stands: it neither attacks nor moves, and shows its idle state or a pose.
#pragma once
#include "game/animation/character_animator.hpp"
#include "game/mechanics/statuses/enemy_status.hpp"

class EnemyStand : public EnemyStatus<std::monostate> {
 public:
  static constexpr Name FearState = "Fear";
  static constexpr float StandCrossFade = 0.1f, PoseCrossFade = 0.3f;

  // Returns false if the enemy can't be held or `key` holds it already. A pose that its animator lacks is ignored. If
  // several keys have poses, only one of these is shown.
  static bool Begin(Ref<AI> enemy, Name key, Name pose = {}, bool evenLying = false);
  static void End(Ref<AI> enemy, Name key);
  static void Recoil(Ref<AI> enemy, Name key, Name state, float holdFor);  // plays `state`, and then the pose again
  static bool HoldsPose(Ref<AI> enemy, Name key);
  static bool IsStanding(Ref<AI> enemy);

  // Conditions for holding an enemy, which other statuses use too.
  static bool IsEmerging(Ref<AI> enemy);
  static bool CanBeHeld(Ref<AI> enemy, bool evenLying = false);
  static bool CanStand(Ref<AI> enemy, bool evenLying = false);

  static Name StandStateOf(const Animator& animator);  // the idle state of its kind; empty if it has none

  Name StandState() const { return _stand; }  // the state that the enemy should show
  Name IdleState() const { return _idle; }

  void OnFrame() override;

 private:
  bool Add(Name key, Name pose);
  void Remove(Name key);
  void Hold(AI& enemy, bool isHeld) override;
  void Ended() override;
  bool IsIdle() const override { return _held.IsEmpty() && !_leaving; }

  Name HeldState() const;
  CharacterAnimator& Body() const { return *_ai->Animator(); }
  bool Shows(Name state) const { return Body().GetCurrentAnimation() == state; }
  bool CanPlay() const;
  void PlayStand(float crossFade);
  void PlayStand() { PlayStand(_stand == _idle ? StandCrossFade : PoseCrossFade); }
  void LowerArms() const;
  void LeavePose();
  Task<> RecoilAfterTheBlow(Name key, Name state, float holdFor);

  SlotTable<Name, Name> _poses;  // by key, for keys that have a pose
  Name _idle, _stand;
  Name _leaving;  // the pose that is still shown after the last key has ended, until the idle state can play
  Ptr<ITransitionResult> _standPlay;
};
