// Plays a timeline on the objects below it: gates that open, levers, pillars that fall, entrances of bosses.
#pragma once
#include <memory>
#include <vector>

#include "engine/animation/timeline.hpp"
#include "engine/scene/component.hpp"

enum class WrapMode : uint8_t {
  None,  // at the end it stops, and everything stays where it is
  Hold,  // the last frame is held until it is stopped
  Loop,
};

class TimelineDirector : public Component {
 public:
  Ptr<Timeline> Asset;
  double Time = 0, StartTime = 0;  // in seconds; a start past the end shows the last frame
  WrapMode Wrap = WrapMode::None;
  bool PlaysWhenEnabled = false, IsUnscaled = false;

  double Duration() const { return Asset ? Asset->Duration() : 0; }
  bool IsPlaying() const { return _isPlaying; }

  void Play();  // starts at StartTime: earlier states play already, but earlier events aren't sent
  void Play(Ptr<Timeline> asset, WrapMode wrap);
  void Stop();
  void Evaluate();  // shows the objects as they are at Time, and sends no events: to close a gate, turn Time back
  void Step(double seconds);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  Ref<SceneObject> Find(const std::string& target) const;
  void Build();
  void Tell(double from, double to);

  Ptr<Timeline> _built;
  std::vector<std::unique_ptr<TimelineMixer>> _mixers;
  bool _isPlaying = false;
};
