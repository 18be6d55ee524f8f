// One frame: the order in which everything happens, here and nowhere else.
#pragma once
#include <coroutine>
#include <cstdint>

#include "engine/core/task.hpp"
#include "engine/core/time.hpp"

enum class Phase : uint8_t {
  Posted,       // what other threads posted; results of workers and loads, in the order they were asked for
  Input,        // devices and actions, then pointer, focus and drag events
  PreUpdate,    // nothing but the routines that wait for this phase
  FirstFrame,   // first-frame callbacks of components
  FixedStep,    // none, one or several times a frame
  Update,       // nearly all waits, then per-frame callbacks
  Tweens,       // on all clocks
  Animation,    // navigation agents, then animators: states, events, root motion, poses
  LateUpdate,   // late callbacks, which read and bend finished poses; late tweens
  Cameras,      // virtual cameras and the main camera, cloth, particles and their reports
  Layout,       // rectangles and text
  FrameEnd,     // waits for "after everything", then layout of what they changed
  Destruction,  // objects that were marked for destruction are destroyed
  Drawing,      // cameras and canvases are drawn, sound is mixed
};

namespace Wait {
class Turn;
}

class FrameLoop {
 public:
  // The only thing that advances the clocks. After a long frame `seconds` is capped, and `realSeconds` is the time that
  // really passed.
  static void Step(double seconds = 1. / 60) { Step(seconds, seconds); }
  static void Step(double seconds, double realSeconds);

  // Headless runs and tests: each step first waits for what earlier frames gave to the workers, so that two runs
  // are the same however busy the machine is.
  static void SetRepeatable(bool on) { _repeatable = on; }
  static bool Repeatable() { return _repeatable; }
  static bool Stepping() { return _stepping; }

  // Destroys all routines that still wait. Runs by itself at exit; call it when a game ends earlier.
  static void End();

 private:
  friend class Wait::Turn;
  friend void Detail::PrepareFrameLoop();
  struct Sleeper;
  static std::vector<Sleeper>& Queue(Phase phase);
  static void Enqueue(Phase phase, std::coroutine_handle<> routine, Wait::Turn* turn);
  static void Wake(Phase phase);
  static void Run(Phase phase);
  static inline bool _stepping = false, _repeatable = true;
};

// A part of the engine that works once in every frame. Those of one phase run after its waits, by their order.
// A constant of namespace scope: `const FrameSystem animate{Phase::Animation, 10, &StepAnimators};`
class FrameSystem {
 public:
  FrameSystem(Phase phase, int order, void (*run)());
};
