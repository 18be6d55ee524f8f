// The sign-in never holds up the game, and takes an answer whenever it comes.
#include "game/platform/cloud/google_play_services.hpp"
#include "tests/support/scripted_clients.hpp"

namespace {
struct SignIn : testing::Test {
  SignIn() {
    Auth.IsSignedInChanged.Add(&Auth, [this](ICloudAuth&) { ++Announcements; });
  }
  ~SignIn() override { FrameLoop::End(); }
  void Accept() {
    Client.SignedIn = true;
    Client.Asked.Answer(SignInStatus::Success);
  }
  ScriptedSignIn Client;
  GooglePlayServices Auth{Client};
  int Announcements = 0;
};
}  // namespace

TEST_F(SignIn, AllWhoAskDuringAnAttemptShareIt) {
  const Task<bool> all[] = {Auth.WaitForLoginResult(), Auth.ManualLogIn(), Auth.ManualLogIn(), Auth.LogInOrGetResult()};
  ASSERT_EQ(Client.Asked.Count(), 1);
  Accept();
  for (auto& one : all) EXPECT_TRUE(one.Result());
  EXPECT_TRUE(Auth.ManualLogIn().Result());
  EXPECT_EQ(Announcements, 1);
}

TEST_F(SignIn, ALateAnswerCountsAndUntilThenNobodyAsksAgain) {
  const Task<bool> silent = Auth.RequestAutoLoginResult();
  FrameLoop::Step(4.9);
  EXPECT_FALSE(silent.Done());
  FrameLoop::Step(0.2);
  EXPECT_FALSE(silent.Result());
  EXPECT_FALSE(Auth.ManualLogIn().Result());
  EXPECT_EQ(Client.Asked.Count(), 1);
  Accept();
  EXPECT_TRUE(Auth.LogInOrGetResult().Result());
  EXPECT_EQ(Announcements, 2);
}
