// Holds what the hero pushes and pulls, lets it move him, and lets go of it when he does anything else.
#pragma once
#include "engine/scene/scene_object.hpp"

class Player;
class PlayerInteractor;
class PlayerPullInteractor;
class RigidBody;

// Only the pull interactor calls these.
class IPullIntractable {
 public:
  virtual ~IPullIntractable() = default;
  virtual void Move(PlayerPullInteractor& by) = 0;  // once a frame: itself and the hero, by his input
  virtual void Attach(PlayerPullInteractor& by) = 0;
  virtual void Detach(PlayerPullInteractor& by) = 0;
  virtual void Release(PlayerPullInteractor& by) = 0;  // he must let go
};

// Its own position is the point with which he takes hold.
class PlayerPullInteractor : public Component {
 public:
  static constexpr int FrameOrder = -15;  // after the input, and before the mover turns him as the thing wants it
  static constexpr Name HandsKey = "pull";

  ::Player& Player() const { return *_player; }
  PlayerInteractor& Interactor() const;
  RigidBody& Body() const { return *_body; }
  Transform& MirrorForward() const { return *_mirrorForward; }  // the camera keeps it in view; a held thing may move it

  Ref<IPullIntractable> CurrentMovable() const { return _currentMovable; }
  void SetCurrentMovable(Ref<IPullIntractable> movable);
  void Drop();  // as he would by himself, if he can; else at once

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
