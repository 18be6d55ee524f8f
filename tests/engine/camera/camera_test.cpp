/*
 * Checks how a camera maps points to the screen and back, which camera is the main one, and when
 * cameras are drawn. The fixture gives each test a scene on a screen of 1000 by 500 with one
 * camera in it; tests that need a second one call Make again. Expected values follow from that
 * size, so changing it changes the numbers below.
 */
#include "engine/camera/camera.hpp"

#include "engine/render/rendering.hpp"
#include "engine/scene/scene.hpp"
#include "tests/support/scene_on_screen.hpp"

namespace {
bool Close(Vec3 a, Vec3 b) { return Distance(a, b) < 0.001f; }

struct CameraTest : testing::Test {
  Ptr<Scene> scene = SceneOnScreen(1000, 500);
  // Declared after scene, as members are initialised in that order and Make needs the scene.
  Camera& camera = Make();

  ~CameraTest() override {
    Scenes::Unload(*scene);
    // The screen's size is shared, so it is set again for the tests that follow.
    Screen::SetSize({1280, 720});
  }
  Camera& Make() { return scene->Create("Camera").Add<Camera>(); }
};

TEST_F(CameraTest, ProjectsPointsAndCastsRaysBackThroughThem) {
  // Turned by 90 degrees the camera looks along +x, so a point at x = 110 is 10 ahead.
  camera.Tf().SetPose({100, 10, -50}, Quat::Euler(0, 90, 0));
  camera.FieldOfView = 90;
  EXPECT_TRUE(Close(camera.ToViewport({110, 10, -50}), {0.5f, 0.5f, 10}));
  // The upper right corner: the screen is twice as wide as high, and -z is to the camera's right.
  EXPECT_TRUE(Close(camera.ToScreen({110, 20, -70}), {1000, 500, 10}));
  EXPECT_LT(camera.ToViewport({90, 10, -50}).Z, 0);

  for (bool orthographic : {false, true}) {
    camera.Orthographic = orthographic;
    for (Vec3 point : {Vec3{103, 11, -49}, Vec3{400, -80, -20}}) {
      Vec3 seen = camera.ToScreen(point);
      Ray ray = camera.ScreenRay({seen.X, seen.Y});
      // Going along the ray as far as the point lies in its direction must arrive at the point.
      EXPECT_LT(Distance(ray.At(Dot(point - ray.Origin, ray.Direction)), point), 0.01f);
      EXPECT_NEAR(Dot(ray.Origin - camera.Tf().Position(), camera.Tf().Forward()), camera.NearPlane, 0.001f);

      Mat4 toClip = camera.ProjectionMatrix() * camera.ViewMatrix();  // things are drawn where ToScreen says they are
      Vec4 clip = toClip * Vec4{point.X, point.Y, point.Z, 1};
      // Clip space runs from -1 to 1: adding 1 and multiplying by half the width, 500, gives 0 to
      // 1000.
      EXPECT_NEAR((clip.X / clip.W + 1) * 500, seen.X, 0.01f);
      EXPECT_NEAR((clip.Y / clip.W + 1) * 250, seen.Y, 0.01f);
    }
  }
}

TEST_F(CameraTest, ItsViewCanBeShakenWithoutMovingIt) {
  Vec3 before = camera.ToViewport({0, 0, 10});
  // Moving all that is seen down by 1 equals a camera 1 higher, which is why the ray starts at y =
  // 1 while the Transform stays at zero.
  camera.SetViewMatrix(Mat4::Placed({0, -1, 0}, {}) * camera.ViewMatrix());
  EXPECT_LT(camera.ToViewport({0, 0, 10}).Y, before.Y);
  EXPECT_TRUE(Close(camera.ScreenRay({500, 250}).Origin, {0, 1, camera.NearPlane}));
  EXPECT_EQ(camera.Tf().Position(), Vec3::Zero);
  camera.ResetViewMatrix();
  EXPECT_EQ(camera.ToViewport({0, 0, 10}), before);
}

TEST_F(CameraTest, TheMainOneIsTheFirstRunningOneThatIsMarked) {
  EXPECT_FALSE(Camera::Main());
  Camera& second = Make();
  camera.IsMain = second.IsMain = true;
  EXPECT_EQ(Camera::Main(), &camera);
  camera.Object().SetActive(false);
  EXPECT_EQ(Camera::Main(), &second);
}

TEST_F(CameraTest, IsDrawnInItsOrderAndOnceMoreWhenAskedFor) {
  std::vector<Ref<Camera>> drawn;
  Render::CameraBegins.Add(&camera, [&drawn](Camera& which) { drawn.push_back(&which); });
  Camera& below = Make();
  // Lower depths are drawn first, though this camera was created later.
  below.Depth = -1;
  FrameLoop::Step();
  EXPECT_EQ(drawn, (std::vector<Ref<Camera>>{&below, &camera}));

  camera.SetEnabled(false);
  camera.Target = Texture::CreateTarget(64, 256);
  EXPECT_EQ(camera.Aspect(), 0.25f);
  // Draws at once, without a step and although the camera is disabled: 2 + 1 = 3.
  camera.Render();
  EXPECT_EQ(drawn.size(), 3);
}
}  // namespace
