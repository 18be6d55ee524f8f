// The hero on ladders and ledges. His controller is off meanwhile and his weapons are put away; animations move him.
#pragma once
#include "game/player/climbing/climbable.hpp"

class CharacterAnimator;
class PlayerMover;

// A part of his mover. Whatever plays another state, as a blow does, takes him off, and he has his weapons back.
class PlayerClimber : public Entity {
 public:
  explicit PlayerClimber(PlayerMover& mover);

  Ref<ILadder> Ladder() const { return _ladder; }
  Ref<ILedge> Ledge() const { return _ledge; }
  bool IsClimbing() const { return _isGettingOn || _ladder || _ledge; }

  void EnterLadder(Ref<ILadder> ladder, LadderEnd end);  // these two do nothing while he is getting onto one
  void EnterLedge(Ref<ILedge> ledge);
  void ExitLedge() { DropFromLedge().Detach(); }

  void LetGo();             // at once, for who is put elsewhere
  void LetGoIfThrownOff();  // in every frame
  void Update();            // in place of walking, while he is climbing

 private:
  Task<> MountLadder(Ref<ILadder> ladder, LadderEnd end);
  void UpdateLadderMovement();
  Task<> Dismount(LadderEnd end, float overshoot);
  void LeaveLadder();

  Task<> GrabLedge(Ref<ILedge> ledge);
  void UpdateLedgeMovement();
  void PayForHanging();
  Task<> DropFromLedge();
  void LeaveLedge();

  CharacterAnimator& Animator() const;

  PlayerMover& _mover;
  Ref<ILadder> _ladder;
  Ref<ILedge> _ledge;
  double _ledgeLastStaminaDamageAtTime = 0;
  bool _isGettingOn = false;
};
