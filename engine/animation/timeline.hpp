// Events and movements of several objects on one clock. A target is a path from the director's object; "" is that
// object itself.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/controller_text.hpp"
#include "engine/assets/asset.hpp"
#include "engine/math/quaternion.hpp"

class SceneObject;
class TimelineDirector;

struct TimelineSpan {  // a clip on a track
  float Start = 0, Length = 1, EaseIn = 0, EaseOut = 0;
  float End() const { return Start + Length; }
  float WeightAt(double time) const;  // 0 outside of the clip
  void Describe(Fields& f);
};

// Plays one track for one director.
struct TimelineMixer {
  virtual ~TimelineMixer() = default;
  virtual void Frame(double time) = 0;
  virtual void Paused() {}
  virtual void Stopped() {}
};

// A base for the game's own kinds of tracks. The derived class holds the clips, which are TimelineSpans with more
// fields, and decides how they are mixed.
class TimelineTrack : public Asset {
 public:
  std::string Target;
  virtual std::unique_ptr<TimelineMixer> Build(TimelineDirector& director, Ref<SceneObject> target) const = 0;
  virtual double End() const = 0;
  void Describe(Fields& f) override { f("target", Target); }
};

class Timeline : public Asset {
 public:
  struct MoveKey {  // in local space; what no key sets stays as it is
    float At = 0;
    std::optional<Vec3> Position, Scale;
    std::optional<Quat> Rotation;
    void Describe(Fields& f);
  };
  struct Movement {
    std::string Target;
    std::vector<MoveKey> Keys;  // eased from one to the next
    void Describe(Fields& f);
  };
  struct Showing {  // the target is active between these times, and inactive otherwise
    std::string Target;
    float From = 0, To = Infinity;
    void Describe(Fields& f);
  };
  struct Playing {  // a state of the target's animator
    std::string Target;
    ::Name State;
    float At = 0, Fade = 0.2f;
    int Layer = 0;
    void Describe(Fields& f);
  };
  struct Telling {  // events for the target's AnimationReceivers
    std::string Target;
    std::vector<EventText> Events;
    void Describe(Fields& f);
  };
  std::vector<Movement> Movements;
  std::vector<Showing> Showings;
  std::vector<Playing> States;
  std::vector<Telling> Tellings;
  std::vector<Ptr<TimelineTrack>> Tracks;
  double Length = 0;  // 0: it ends with the last entry of the lists above

  double Duration() const;
  void Describe(Fields& f) override;
};
