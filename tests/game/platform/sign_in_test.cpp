// The game waits only a limited time for the sign-in, but a later answer still counts.
#include "game/platform/cloud/google_play_services.hpp"
#include "tests/logged.hpp"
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

TEST_F(SignIn, WhatIsNoYesLeavesThePlayerSignedOutAndFreeToTryAgain) {
  using Answer = CompletionSource<SignInStatus>;
  const std::pair<const char*, void (*)(const Answer&)> answers[] = {
      {"refused", [](const Answer& answer) { answer.TrySet(SignInStatus::Canceled); }},
      {"broken", [](const Answer& answer) { answer.TrySet(SignInStatus::InternalError); }},
      {"failed", [](const Answer& answer) { answer.TryFail(std::make_exception_ptr(std::runtime_error("no store"))); }},
      {"dropped", [](const Answer& answer) { answer.TryCancel(); }},
  };
  int attempts = 0;
  for (auto& [name, give] : answers) {
    const Task<bool> attempt = Auth.ManualLogIn();
    give(Client.Asked.Next());
    FrameLoop::Step();
    EXPECT_FALSE(attempt.Result()) << name;
    EXPECT_EQ(Announcements, ++attempts) << name;
  }
  EXPECT_EQ(TakeErrors(), std::vector<std::string>{"[GooglePlayServices] Exception during login: no store"});
}
