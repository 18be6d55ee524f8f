/*
 * Switches a camera on around the opening of gates, with a pause before and after the switch.
 */
#include "game/world/gates/gates_cut.hpp"

#include "engine/camera/virtual_camera.hpp"
#include "game/world/gates/gates.hpp"

Task<> ShowGatesOpening(Ref<Gates> gates, Ref<VirtualCamera> camera) {
  constexpr double Pause = 0.5;
  co_await Wait::Seconds(Pause, camera);
  camera->Object().SetActive(true);
  // Also runs on cancellation, when the camera may already be destroyed.
  const Finally comeBack{[&] {
    if (camera) camera->Object().SetActive(false);
  }};
  co_await Wait::Seconds(Pause, camera);
  co_await gates->Open();
}
