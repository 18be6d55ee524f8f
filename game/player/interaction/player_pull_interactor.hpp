// Holds what the hero pushes and pulls, lets it move him, and lets go of it when he does anything else.
#pragma once
#include "engine/scene/scene_object.hpp"

class Player;
class PlayerInteractor;
class PlayerPullInteractor;
class RigidBody;

// A thing that the hero can push and pull. PlayerPullInteractor calls these functions.
class IPullIntractable {
 public:
  virtual ~IPullIntractable() = default;
  virtual void Move(PlayerPullInteractor& by) = 0;  // once a frame: moves itself and the hero, by his input
  virtual void Attach(PlayerPullInteractor& by) = 0;
  virtual void Detach(PlayerPullInteractor& by) = 0;
  virtual void Release(PlayerPullInteractor& by) = 0;  // makes him let go, if the animation for it can play
};

// Things that the hero pulls measure their distance to him from the position of this component's object.
class PlayerPullInteractor : public Component {
 public:
  static constexpr int FrameOrder = -15;  // after the input, and before the mover, whose ForceLook the held thing calls
  static constexpr Name HandsKey = "pull";

  ::Player& Player() const { return *_player; }
  PlayerInteractor& Interactor() const;
  RigidBody& Body() const { return *_body; }
  Transform& MirrorForward() const { return *_mirrorForward; }  // the camera keeps it in view; a held thing may move it

  Ref<IPullIntractable> CurrentMovable() const { return _currentMovable; }
  void SetCurrentMovable(Ref<IPullIntractable> movable);
  void Drop();  // with the usual animation if it can play, or else at once

  Task<bool> FreeHands();
  void ReturnHands();

  void OnCreated() override;
  void OnFrame() override;
  void Describe(Fields& f) override;

 private:
  void LetGoAtOnce();

  Ref<::Player> _player;
  Ref<RigidBody> _body;
  Ref<Transform> _mirrorForward;
  Ref<IPullIntractable> _currentMovable;
};
