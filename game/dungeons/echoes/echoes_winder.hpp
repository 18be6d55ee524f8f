// What the hero winds up in the quarry: a wheel that turns, and a ring that shows how far he has come.
//
//   Finally idle{[&] { _winding = -1; }};
//   if (!co_await winch.Wind(_winding, {this, &HoistChest::Lower})) co_return;   // he has heard that it slips
#pragma once
#include "game/dungeons/blocks/pieces/unbroken_work.hpp"
#include "game/player/interaction/interactable.hpp"

class AudioEffect;
class RingGauge;

struct WindingStyle {
  float Reach = 2.5f;  // metres from the hero, who has to stay there unhurt
  float TurnPerSecond = 160;
  Ptr<AudioEffect> Sfx;
  Name SlipKey = "Dungeon Winch Slips";
  UnbrokenWork::Blows Blows = UnbrokenWork::Blows::StopHim;

  void Describe(Fields& f);
};

class EchoesWinder : public SingleInteractable {
 public:
  bool Armed() const { return _armed; }  // whether the hero can use it: its owner decides
  void SetArmed(bool armed) { Change(_armed, armed); }

  void Turn(float degrees);
  virtual void ShowProgress(float progress);

  // `step` gets the seconds of each frame, and tells whether it is all wound up. False if the hero let go before.
  Task<bool> Wind(WindingStyle style, Callback<bool(float)> step);
  bool IsWinding() const { return _isWinding; }
  void LetGo() { _slips = true; }  // whoever winds it

  void OnCreated() override;
  void Describe(Fields& f) override;

 protected:
  void Change(bool& state, bool now);  // of those that decide what it offers

 private:
  Ref<Transform> _wheel;
  Ref<RingGauge> _ring;

  Vec3 _axle;
  float _progress = 0;
  bool _armed = false, _isWinding = false, _slips = false;
};
