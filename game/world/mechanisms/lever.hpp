// A switch that the hero throws from either side. Other objects watch its flag.
#pragma once
#include "game/world/mechanism.hpp"
#include "game/world/saved_flag.hpp"

class Timeline;
class TimelineDirector;

class Lever : public Mechanism, public SavedFlag {
 public:
  static constexpr ::Name HandsKey = "lever";

  bool IsOn() const { return Flag(); }

  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  struct Side {
    Ref<Transform> Stand;
    Ptr<Timeline> FromOffToOn, FromOnToOff;
    void Describe(Fields& f);
  };
  Task<> Use(Ref<Player> hero) override;

  Ref<TimelineDirector> _director;
  Ptr<Timeline> _stateOn, _stateOff;
  Side _offSide, _onSide;  // the side to which the handle leans while the lever is off, and on
};
