// One frame: its phases, in the order in which they run.
#pragma once
#include <coroutine>
#include <cstdint>

#include "engine/core/task.hpp"
#include "engine/core/time.hpp"

enum class Phase : uint8_t {
  Posted,       // what other threads posted, then finished results of workers
  Input,        // devices and actions, then pointer, focus and drag events
  PreUpdate,    // playing sounds and the mixer advance
  FirstFrame,   // first-frame callbacks of components
  FixedStep,    // zero, one or several times a frame
  Update,       // nearly all waits, then per-frame callbacks
  Tweens,       // on all clocks
  Animation,    // navigation agents, timelines, then animators: states, poses, events, root motion
  LateUpdate,   // late callbacks, which read and bend finished poses; late tweens
  Cameras,      // virtual cameras and the main camera, cloth, particles and their reports
  Layout,       // rectangles and text
  FrameEnd,     // waits for the end of the frame
  Destruction,  // objects that were marked for destruction are destroyed, then layout of what has changed
  Drawing,      // cameras and canvases are drawn, the sound output gets its voices
};

namespace Wait {
class Turn;
}

class FrameLoop {
 public:
  // Runs one frame. Nothing else advances the clocks. After a long frame the caller should cap `seconds`; `realSeconds`
  // is the time that really passed.
  static void Step(double seconds = 1. / 60) { Step(seconds, seconds); }
  static void Step(double seconds, double realSeconds);

  // For headless runs and tests: each step first waits for the work that earlier frames gave to Workers::Run, so that
  // two runs are the same however busy the machine is.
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

// A function that is called each time its phase runs, after the phase's waits. The functions of a phase are sorted by
// `order`. Make it a constant at namespace scope: `const FrameSystem readInput{Phase::Input, 0, &Input::Update};`
class FrameSystem {
 public:
  FrameSystem(Phase phase, int order, void (*run)());
};
