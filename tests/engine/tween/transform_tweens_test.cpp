#include "engine/tween/transform_tweens.hpp"

#include <gtest/gtest.h>

#include "engine/scene/scene.hpp"

TEST(TransformTweens, MoveTurnAndStretchAnObjectAndEndWithIt) {
  Ptr<Scene> scene = Scenes::Create("Test", true);
  SceneObject& object = scene->Create("a");
  Transform& tf = object.Tf();
  auto near = [&](Vec3 a, Vec3 b) { return Distance(a, b) < 1e-3f; };

  Tweens::Move(tf, {2, 0, 0}, 1).Ease(Ease::Linear);
  Tweens::TurnBy(tf, {0, 0, -360}, 1).Ease(Ease::Linear);
  Tweens::Scale(tf, {3, 3, 3}, 1).Ease(Ease::Linear);
  FrameLoop::Step(0.5);
  EXPECT_TRUE(near(tf.Position(), {1, 0, 0}) && near(tf.LocalScale(), {2, 2, 2}));
  EXPECT_TRUE(near(tf.Right(), {-1, 0, 0}));
  FrameLoop::Step(0.5);

  Tweens::Jump(tf, {4, 0, 0}, 5, 2, 1).Ease(Ease::Linear);
  Tweens::PunchTurn(tf, {0, 90, 0}, 1, 1, 0);
  FrameLoop::Step(0.25);
  EXPECT_TRUE(near(tf.Position(), {2.5f, 5, 0}));
  FrameLoop::Step(0.25);
  EXPECT_TRUE(near(tf.Right(), {0, 0, -1}));
  FrameLoop::Step(0.5);
  EXPECT_TRUE(near(tf.Position(), {4, 0, 0}) && near(tf.Right(), {1, 0, 0}));

  Tweens::Follow(tf, {{4, 4, 0}, {0, 4, 0}}, 1).Ease(Ease::Linear);
  Tween shaking = Tweens::ShakeRotation(tf, {4, 0, 4}, 9);
  FrameLoop::Step(0.5);
  EXPECT_TRUE(near(tf.Position(), {4, 4, 0}));
  Tween last = Tweens::Move(tf, {}, 1);
  Tweens::KillAll(&tf);
  EXPECT_FALSE(last.Playing() || shaking.Playing());
  last = Tweens::Move(tf, {}, 1);
  Scenes::Unload(*scene);
  FrameLoop::Step(0.1);
  EXPECT_FALSE(last.Playing());
  FrameLoop::End();
}
