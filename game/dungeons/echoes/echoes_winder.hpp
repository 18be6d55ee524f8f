// The base class of everything that the hero winds, pulls or cuts in the quarry: a wheel that turns, and a ring that
// shows his progress.
//
//   if (!co_await winch.Wind(_winding, {this, &EchoesHoistChest::Lower})) co_return;  // he was told that it slipped
#pragma once
#include "game/dungeons/blocks/pieces/unbroken_work.hpp"
#include "game/player/interaction/interactable.hpp"

class AudioEffect;
class RingGauge;

struct WindingStyle {
  float Reach = 2.5f;  // metres within which the hero has to stay
  float TurnPerSecond = 160;
  Ptr<AudioEffect> Sfx;
  Name SlipKey = "Dungeon Winch Slips";
  UnbrokenWork::Blows Blows = UnbrokenWork::Blows::StopHim;

  void Describe(Fields& f);
};

class EchoesWinder : public SingleInteractable {
 public:
  bool Armed() const { return _armed; }  // its owner arms it to let the hero use it
  void SetArmed(bool armed) { Change(_armed, armed); }

  void Turn(float degrees);
  virtual void ShowProgress(float progress);

  // Calls `step` each frame, with the seconds since the last one, until it returns true: the work is done. Returns
  // false if the hero is interrupted or leaves earlier.
  Task<bool> Wind(WindingStyle style, Callback<bool(float)> step);
  bool IsWinding() const { return _isWinding; }
  void LetGo() { _slips = true; }  // interrupts the hero who winds it

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void Change(bool& state, bool now);  // sets one of the states on which the offered interactions depend

 private:
  Ref<Transform> _wheel;
  Ref<RingGauge> _ring;

  Vec3 _axle;
  float _progress = 0;
  bool _armed = false, _isWinding = false, _slips = false;
};
