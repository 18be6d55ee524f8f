// Plays a timeline on the objects below it: gates that open, levers, pillars that fall, entrances of bosses.
#pragma once
#include <memory>
#include <vector>

#include "engine/animation/timeline.hpp"
#include "engine/scene/component.hpp"

enum class WrapMode : uint8_t {
  None,  // at the end it stops, and everything stays where it is
  Hold,  // at the end the last frame is shown again and again
  Loop,
};

class TimelineDirector : public Component {
 public:
  Ptr<Timeline> Asset;
  double Time = 0, StartTime = 0;  // in seconds; a start past the end shows the last frame
  WrapMode Wrap = WrapMode::None;
  bool PlaysOnWake = false, IsUnscaled = false;

  double Duration() const { return Asset ? Asset->Duration() : 0; }
  bool IsPlaying() const { return _playing; }

  void Play();  // from its start time
  void Play(Ptr<Timeline> asset, WrapMode wrap);
  void Stop();
  void Evaluate();  // shows the present time; tells no events, so that a gate may be closed by turning back its time

  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;
  void Step(double seconds);

 private:
  void Show(double from, double to, bool tellsEvents);
  Ptr<Timeline> _built;
  std::vector<std::unique_ptr<TimelineMixer>> _mixers;
  bool _playing = false;
};
