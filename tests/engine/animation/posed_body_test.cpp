#include <gtest/gtest.h>

#include "engine/animation/aim_rig.hpp"
#include "engine/animation/pose_set.hpp"
#include "tests/allocations.hpp"
#include "tests/engine/animation/animation_test_support.hpp"
#include "tests/support/content_excerpt.hpp"

namespace {
struct PosedBodyTest : testing::Test {
  const ContentExcerpt Content{"animation"};
  SceneObject* Body = nullptr;
  Animator* Anim = nullptr;
  ~PosedBodyTest() override {
    if (Body) Body->DestroyNow();
    Assets::DropAll();
  }

  void Become(std::string body) {
    EXPECT_EQ(Content.Problems, std::vector<std::string>());
    Body = Assets::Spawn(std::move(body)).Result().Get();
    Anim = Body->Find<Animator>().Get();
  }
  SceneObject& Hold(HumanBone hand) { return Scenes::Active().Create("sword", &Anim->Bone(hand)->Tf()); }
  float HitTime() const {
    return std::ranges::find(Anim->CurrentClips(0)[0].Clip->Events, Name("hit"), &AnimationEvent::Text)->Time;
  }
  SceneObject& Find(std::string_view name) {
    SceneObject* found = nullptr;
    Body->Walk([&](SceneObject& object) { found = object.Name == name ? &object : found; });
    return *found;
  }
};

float DistanceToLine(Vec3 point, Vec3 from, Vec3 to) {
  return Distance(point, Lerp(from, to, Dot(point - from, to - from) / LengthSquared(to - from)));
}

// How near the blade comes to the chest of somebody who stands in front of the body, and when.
struct Nearest {
  float Distance = Infinity, At = 0;
};

TEST_F(PosedBodyTest, BladesTouchWhomTheyStrikeWhenTheClipSaysSo) {
  Become("Human-Body");
  SceneObject& sword = Hold(HumanBone::RightHand);
  for (Name state : {Name("Sword_Attack_1"), Name("Stab_1"), Name("Heavy_Attack_1")}) {
    Body->Tf().SetPose({}, {});
    Anim->Play(state);
    const float hit = HitTime();
    Nearest nearest;
    for (float time = 0; time < hit + 0.3f; time += 1 / 60.f) {
      FrameLoop::Step();
      const float distance = DistanceToLine({0, 1.2f, 1.8f}, sword.Tf().Position(), sword.Tf().ToWorld({0, 0, 0.85f}));
      if (distance < nearest.Distance) nearest = {distance, time};
    }
    EXPECT_LT(nearest.Distance, 0.3f) << state.Text();
    EXPECT_NEAR(nearest.At, hit, 0.08f) << state.Text();
  }
}

TEST_F(PosedBodyTest, TeethReachWhomTheyBite) {
  Become("Boar-Body");
  Scenes::Active().Create("tusks", &Find("Muzzle").Tf());
  for (Name state : {Name("BAttack Bite"), Name("BAttack Fangs 1")}) {
    Body->Tf().SetPose({}, {});
    Anim->Play(state);
    const float start = Find("Muzzle").Tf().Position().Z;
    for (float time = 0; time <= HitTime(); time += 1 / 60.f) FrameLoop::Step();
    EXPECT_GT(Find("Muzzle").Tf().Position().Z, start + 0.8f) << state.Text();
  }
}

TEST_F(PosedBodyTest, FeetThatStandDontSlide) {
  Become("Human-Body");
  Hold(HumanBone::RightHand);
  Anim->SetFloat("y", 0.4f);
  Anim->Play("Movement-Walk");
  SceneObject& foot = *Anim->Bone(HumanBone::LeftToes);
  int standing = 0;
  Vec3 before;
  for (int i = 0; i < 120; ++i) {
    FrameLoop::Step();
    const Vec3 now = foot.Tf().Position();
    if (i > 1 && now.Y < 0.03f && before.Y < 0.03f) {
      ++standing;
      EXPECT_LT(Distance(Flat(now), Flat(before)), 0.01f) << i;  // while the body moves on by 0.023
    }
    before = now;
  }
  EXPECT_GT(standing, 30);

  const long allocations = Allocations();
  for (int i = 0; i < 60; ++i) Anim->Step(1 / 60.f);
  EXPECT_EQ(Allocations(), allocations);
}

// A joint jumps if it goes far within one frame and hardly moves before and after.
TEST_F(PosedBodyTest, NoJointJumps) {
  constexpr HumanBone joints[]{HumanBone::Hips,          HumanBone::Head,     HumanBone::LeftHand,
                               HumanBone::RightLowerArm, HumanBone::LeftFoot, HumanBone::RightFoot};
  Become("Human-Body");
  Hold(HumanBone::RightHand);
  for (Name next : {Name("Sword_Attack_1"), Name("Death"), Name("Combat-Idle")}) {
    constexpr float Sprint = 2.2f;
    Anim->SetFloat("y", Sprint);
    Anim->Play("Movement-Walk");
    float steps[std::size(joints)][3]{};
    Vec3 before[std::size(joints)];
    for (int frame = 0; frame < 90; ++frame) {
      if (frame == 60) Anim->CrossFade(next, 0, 0, 0.4f);  // 0.4 s into the state, without a fade
      FrameLoop::Step();
      for (size_t i = 0; i < std::size(joints); ++i) {
        const Vec3 now = Body->Tf().ToLocal(Anim->Bone(joints[i])->Tf().Position());
        auto& [first, middle, last] = steps[i];
        first = std::exchange(middle, std::exchange(last, Distance(now, std::exchange(before[i], now))));
        if (frame > 2)
          EXPECT_LT(middle, std::max(0.15f, 2.5f * std::max(first, last))) << next.Text() << " " << frame << " " << i;
      }
    }
  }
}

TEST_F(PosedBodyTest, WithoutAWindowOnlyBodiesThatCarrySomethingArePosed) {
  Become("Human-Body");
  EXPECT_TRUE(Anim->IsHumanoid());
  SceneObject& hand = *Anim->Bone(HumanBone::RightHand);
  Anim->Play("Sword_Attack_1");
  const Vec3 rest = hand.Tf().Position();
  for (int i = 0; i < 20; ++i) FrameLoop::Step();
  EXPECT_EQ(hand.Tf().Position().X, rest.X);
  SceneObject& sword = Hold(HumanBone::RightHand);
  FrameLoop::Step();
  EXPECT_GT(hand.Tf().Position().Y, rest.Y + 0.3f);
  sword.DestroyNow();

  Animator::IsSeen = [](const Animator& animator) { return animator.Float("seen") > 0; };
  const Vec3 still = hand.Tf().Position() - Body->Tf().Position();
  Anim->Culling = CullingMode::Complete;
  const float time = Anim->Current(0).NormalizedTime;
  FrameLoop::Step();
  EXPECT_EQ(Anim->Current(0).NormalizedTime, time);
  Anim->Culling = CullingMode::Poses;
  FrameLoop::Step();
  EXPECT_GT(Anim->Current(0).NormalizedTime, time);
  EXPECT_LT(Distance(hand.Tf().Position() - Body->Tf().Position(), still), 0.001f);
  Anim->SetFloat("seen", 1);
  FrameLoop::Step();
  EXPECT_GT(Distance(hand.Tf().Position() - Body->Tf().Position(), still), 0.01f);
  Animator::IsSeen = nullptr;
}

Task<> WakeAtTheEndOfTheFrame(SceneObject& body) {
  co_await Wait::To(Phase::FrameEnd, &body);
  body.SetActive(true);
  body.Find<Animator>()->Play("Sword_Attack_1", 0, 0.4f);
}

TEST_F(PosedBodyTest, ABodyThatComesAfterTheStepsOfAFrameIsPosedBeforeItIsDrawn) {
  Become("Human-Body");
  const Transform& sword = Hold(HumanBone::RightHand).Tf();
  Anim->Speed = 0;
  for (const float timeScale : {1.f, 0.f}) {  // 0: the game is paused
    Anim->Play("Movement-Walk");
    FrameLoop::Step();
    const Vec3 idle = sword.Position();
    Body->SetActive(false);
    Time::SetScale(timeScale);
    WakeAtTheEndOfTheFrame(*Body).Detach();
    FrameLoop::Step();
    Time::SetScale(1);
    const Vec3 first = sword.Position();
    EXPECT_GT(Distance(first, idle), 0.3f);
    FrameLoop::Step();
    EXPECT_LT(Distance(first, sword.Position()), 0.01f);
  }
}

TEST_F(PosedBodyTest, ABoarTurnsAndReachesItsPreyByItsOwnSteps) {
  Become("Boar-Body");
  const Vec3 prey{8, 0, 0};  // at its right
  Anim->CrossFade("Run", 0.5f);
  int frames = 0;
  for (; frames < 600 && Distance(Body->Tf().Position(), prey) > 1; ++frames) {
    const Vec3 way = prey - Body->Tf().Position();
    const float side = SignedAngle(Body->Tf().Forward(), way, Vec3::Up) / 45;
    Anim->SetFloat("x", std::clamp(side, -2.f, 2.f), 0.1f, 1 / 60.f);
    FrameLoop::Step();
  }
  EXPECT_LT(frames, 240);
}

Task<> EnableAnewAtTheEndOfTheFrame(Animator& animator) {
  co_await Wait::To(Phase::FrameEnd, &animator);
  animator.SetEnabled(false);
  animator.SetEnabled(true);
}

TEST_F(PosedBodyTest, HeadsAndRigsTurnToTheirTargets) {
  Become("Human-Body");
  SceneObject& head = *Anim->Bone(HumanBone::Head);
  const Vec3 target{2, 1.6f, 2};
  Anim->SetLookAt(target, 1);
  FrameLoop::Step();
  EXPECT_LT(Angle(head.Tf().Forward(), target - head.Tf().Position()), 1);

  SceneObject& aim = Scenes::Active().Create("target");
  aim.Tf().SetPosition({-1, 1.2f, 2});
  auto& rig = Body->Add<AimRig>();
  rig.Target = &aim.Tf();
  rig.Bones = {&Anim->Bone(HumanBone::Spine)->Tf(), &Anim->Bone(HumanBone::Chest)->Tf(),
               &Anim->Bone(HumanBone::UpperChest)->Tf()};
  for (float weight : {1.f, 0.5f, 0.f}) {
    rig.Weight = weight;
    for (int i = 0; i < 3; ++i) FrameLoop::Step();  // the turns of several frames don't add up
    Transform& chest = *rig.Bones.back();
    const Vec3 way = aim.Tf().Position() - chest.Position();
    EXPECT_NEAR(Angle(chest.Forward(), way) / Angle(Vec3::Forward, way), 1 - weight, 0.06f);
  }

  rig.Weight = 1;
  EnableAnewAtTheEndOfTheFrame(*Anim).Detach();
  FrameLoop::Step();
  const Transform& chest = *rig.Bones.back();
  EXPECT_LT(Angle(chest.Forward(), aim.Tf().Position() - chest.Position()), 5) << "it is posed only once in a frame";
  aim.DestroyNow();
}
}  // namespace
