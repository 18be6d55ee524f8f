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

TEST(StartUp, RunsInTheOrderOfFilesOrBackwards) {
  Finally restore{[before = StartUp::RunsBackwards] { StartUp::RunsBackwards = before; }};
  for (bool backwards : {false, true, false}) {
    steps.clear();
    StartUp::RunsBackwards = backwards;
    StartUp::Run(StartUpMoment::AfterFirstScene);
    EXPECT_EQ(steps, backwards ? "cbad" : "dabc");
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
