/*
 * Plays a timeline whose track shakes the camera and checks the shake at chosen times. It is read
 * in two ways, from the camera's view matrix while the shake is applied and from the impulse that
 * a listener feels, and both must agree. Disabling the director must end the shake at once.
 */
#include "game/animation/cutscenes/camera_impulse_track.hpp"

#include <gtest/gtest.h>

#include "engine/animation/timeline_director.hpp"
#include "engine/camera/camera.hpp"
#include "engine/core/frame_loop.hpp"
#include "engine/scene/scene.hpp"
#include "game/animation/cutscenes/camera_shake_handler.hpp"

TEST(CameraImpulses, ClipsAddUpInTheViewAndForListenersUntilTheTimelinePauses) {
  const auto scene = Scenes::Create("Test", true);
  Camera& camera = scene->Create("camera").Add<Camera>();
  const ImpulseListener& listener = camera.Object().Add<ImpulseListener>();
  // A constant curve keeps the strength at 1 for the whole clip, so the offsets can be expected
  // exactly.
  const ImpulseDefinition steady{.Shape = ImpulseShape::Custom, .CustomShape = Curve::Constant(1)};
  const auto track = Make<CameraImpulseTrack>();
  // The clips run from 1 to 3 and from 2 to 4. At 2.5 both are active and their offsets add up to
  // {0.5, -1, 0}.
  track->Clips = {{{.Start = 1, .Length = 2}, steady, {0, -1, 0}}, {{.Start = 2, .Length = 2}, steady, {0.5f, 0, 0}}};
  const auto timeline = Make<Timeline>();
  timeline->Tracks = {track};
  TimelineDirector& director = scene->Create("director").Add<TimelineDirector>();
  director.Play(timeline, WrapMode::None);

  auto expectShake = [&](Vec3 offset) {
    CameraShakeHandler::ApplyMatrix(camera);
    // A camera moved by the offset sees the point at that offset in its origin.
    EXPECT_LT(Distance(camera.ViewMatrix().Point(offset), Vec3::Zero), 1e-4) << "at " << director.Time;
    CameraShakeHandler::RestoreMatrix(camera);
    EXPECT_LT(Distance(Impulses::At({}, listener).Position, offset), 1e-4) << "at " << director.Time;
  };
  auto playUntil = [&](double time) {
    while (director.Time < time) FrameLoop::Step(1. / 30);
  };
  playUntil(0.5);
  expectShake({});
  playUntil(1.5);
  expectShake({0, -1, 0});
  playUntil(2.5);
  expectShake({0.5f, -1, 0});
  EXPECT_EQ(camera.ViewMatrix().Point({}), Vec3::Zero) << "between frames nothing is shaken";
  playUntil(3.5);
  expectShake({0.5f, 0, 0});
  // At 3.5 the second clip would have half a second left, so the stillness comes from the director
  // alone.
  director.SetEnabled(false);
  expectShake({});
}
