#include "engine/core/start_up.hpp"

#include <gtest/gtest.h>

#include "engine/core/application.hpp"
#include "tests/logged.hpp"

namespace {
std::string steps;
START_UP(AfterFirstScene, [] { steps += 'a'; });
START_UP(AfterFirstScene, [] { throw std::runtime_error("a service fails"); });
START_UP(AfterFirstScene, [] { steps += 'b'; });
const StartUp earlier(StartUpMoment::AfterFirstScene, [] { steps += 'c'; });
#line 1 "!/a/file/that/comes/first.cpp"
START_UP(AfterFirstScene, [] { steps += 'd'; });
}  // namespace

TEST(StartUp, RunsInTheOrderOfFilesAtEveryStart) {
  for (int start = 0; start < 2; ++start) {
    steps.clear();
    StartUp::Run(StartUpMoment::AfterFirstScene);
    EXPECT_EQ(steps, "dabc");
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"a service fails"});
  }
}

TEST(Application, ForgetsItsHandlersAtTheNextStart) {
  int heard = 0;
  Entity listener;
  Application::Quitting.Add(&listener, [&] { ++heard; });
  Application::Quitting.RaiseGuarded();
  StartUp::Run(StartUpMoment::ResetStatics);
  Application::Quitting.RaiseGuarded();
  EXPECT_EQ(heard, 1);
}
