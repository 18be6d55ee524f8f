// Moments and movements of several objects on one clock. Paths lead from the director's object: "" is itself.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/controller_text.hpp"
#include "engine/core/shared.hpp"
#include "engine/math/quaternion.hpp"

class SceneObject;
class TimelineDirector;

struct TimelineSpan {  // a clip on a track
  float Start = 0, Length = 1, EaseIn = 0, EaseOut = 0;
  float WeightAt(double time) const;
  void Describe(Fields& f);
};

// Runs one track while a director plays it.
struct TimelineMixer {
  virtual ~TimelineMixer() = default;
  virtual void Frame(double time) = 0;
  virtual void Paused() {}
  virtual void Stopped() {}
};

// A kind of track that the engine doesn't know: the game defines its clips, which begin with a TimelineSpan, and how
// they are mixed.
class TimelineTrack : public Shared {
 public:
  std::string Target;
  virtual std::unique_ptr<TimelineMixer> Build(TimelineDirector& director, Ref<SceneObject> target) const = 0;
  virtual double End() const = 0;
  virtual void Describe(Fields& f);
};

struct MoveKey {  // local; what is left out stays as the object has it
  float At = 0;
  std::optional<Vec3> Position, Scale;
  std::optional<Quat> Rotation;
  void Describe(Fields& f);
};

class Timeline : public Shared {
 public:
  struct Movement {
    std::string Target;
    std::vector<MoveKey> Keys;  // gently from one to the next
    void Describe(Fields& f);
  };
  struct Showing {  // active from `From` to `To`, and else not
    std::string Target;
    float From = 0, To = Infinity;
    void Describe(Fields& f);
  };
  struct State {  // asked of the target's animator
    std::string Target;
    float At = 0, Fade = 0.2f;
    ::Name Play;
    int Layer = 0;
    void Describe(Fields& f);
  };
  struct Events {  // told to the target's components, as clips tell theirs
    std::string Target;
    std::vector<EventText> All;
    void Describe(Fields& f);
  };
  std::vector<Movement> Movements;
  std::vector<Showing> Showings;
  std::vector<State> States;
  std::vector<Events> Told;
  std::vector<Ptr<TimelineTrack>> Tracks;
  double Length = 0;  // 0: to the end of what comes last

  double Duration() const;
  virtual void Describe(Fields& f);
};
