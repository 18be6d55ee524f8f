// The base of set pieces that stand on things that can be broken, and play a timeline when those give way.
#pragma once
#include "engine/animation/timeline_director.hpp"
#include "game/combat/health/health.hpp"
#include "game/core/animator_events.hpp"

// It remembers nothing. If the spawners of its supports have taken them away, it shows the timeline's end at once.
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

// It falls with the first of its supports. Its timeline may break others, by the events "break-block N" and
// "break-all".
class FallingPillar : public Collapse {
 public:
  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  bool GivesWay() const override { return !std::ranges::all_of(_supports, &Holds); }
  void OnAnimationEvent(const AnimationEvent& event) const;

  Ref<AnimatorEvents> _events;
};

// It lets go with the last of its roots.
class CuttableRootTree : public Collapse {
 public:
  void Describe(Fields& f) override;

 private:
  bool GivesWay() const override { return std::ranges::none_of(_supports, &Holds); }
};
