// Moves the hero on ladders and ledges by animations. Meanwhile his controller is off and his weapons are put away.
#pragma once
#include "game/player/climbing/climbable.hpp"

class CharacterAnimator;
class PlayerMover;

// A member of PlayerMover. If any other animation state plays, as after a blow, he lets go and gets his weapons back.
class PlayerClimber : public Entity {
 public:
  explicit PlayerClimber(PlayerMover& mover);

  Ref<ILadder> Ladder() const { return _ladder; }
  Ref<ILedge> Ledge() const { return _ledge; }
  bool IsClimbing() const { return _isGettingOn || _ladder || _ledge; }

  void EnterLadder(Ref<ILadder> ladder, LadderEnd end);  // both do nothing while he is getting onto a ladder or ledge
  void EnterLedge(Ref<ILedge> ledge);
  void ExitLedge() { DropFromLedge().Detach(); }

  void LetGo();             // at once, for when he is put elsewhere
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
