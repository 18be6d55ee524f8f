// The base of scenery that stands on breakable supports, and plays a timeline when they give way.
#pragma once
#include "engine/animation/timeline_director.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/animator_events.hpp"

// It saves nothing. If its supports are already gone when the scene is loaded, it shows the end of the timeline at
// once.
class Collapse : public Component {
 public:
  void OnFirstFrame() override { Start().Detach(); }

 protected:
  static bool Holds(Ref<Health> support) { return support && support->IsAlive(); }
  virtual bool GivesWay() const = 0;

  Ref<TimelineDirector> _director;
  std::vector<Ref<Health>> _supports;

 private:
  Task<> Start();
  void Update(bool jumpToEnd);

  bool _hasFallen = false;
};

// A pillar that falls as soon as one of its supports breaks. Its timeline can break the others, by the events
// "break-block N" and "break-all".
class FallingPillar : public Collapse {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  bool GivesWay() const override { return !std::ranges::all_of(_supports, &Holds); }
  void OnAnimationEvent(const AnimationEvent& event) const;

  Ref<AnimatorEvents> _events;
};

// A tree that falls when the last of its roots is cut.
class CuttableRootTree : public Collapse {
 public:
  void Describe(Fields& f) override;

 private:
  bool GivesWay() const override { return std::ranges::none_of(_supports, &Holds); }
};
