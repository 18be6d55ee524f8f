#include "engine/core/log.hpp"

#include <gmock/gmock.h>

#include <fstream>
#include <sstream>
#include <thread>

#include "tests/logged.hpp"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {
struct Speaker : Entity {
  std::string LogName() const override { return "Start/Hero"; }
};
[[gnu::noinline]] void FailDeepInside(int n) {
  if (n == 0) throw std::out_of_range("too far");
  FailDeepInside(n - 1);
  asm volatile("");  // no tail call
}
}  // namespace

TEST(Log, TellsWhatHappenedToWhom) {
  Speaker hero;
  Log::Info("[TimeSync] Success: {}", 5);
  Log::Warning(&hero, "{} is low", "health");
  Log::Error("no {}", std::string("scene"));
  Guarded(&hero, [] { throw std::runtime_error("a fall"); });
  EXPECT_THAT(TakeInfos(), ElementsAre("[TimeSync] Success: 5"));
  EXPECT_THAT(TakeWarnings(), ElementsAre("Start/Hero: health is low"));
  EXPECT_THAT(TakeErrors(), ElementsAre("no scene", "Start/Hero: a fall"));
}

TEST(Log, AnExceptionSaysWhereItWasThrown) {
  std::string stack;
  LogListener listener([&](const LogMessage& message) { stack = message.Stack.ToString(); });
  Guarded([] { FailDeepInside(2); });
  EXPECT_THAT(stack, HasSubstr("FailDeepInside(int) tests/engine/core/log_test.cpp"));
  Guarded([] { (void)std::string("short").at(10); });  // thrown by the standard library: the stack begins at Guarded
  EXPECT_THAT(stack, HasSubstr("log_test.cpp"));
  EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST(Log, TheTerminalGetsTheStackOfAnExceptionAlone) {
  Log::SetLevel(LogLevel::Errors);
  testing::internal::CaptureStderr();
  Log::Error("no network");
  Guarded([] { FailDeepInside(0); });
  const std::string printed = testing::internal::GetCapturedStderr();
  Log::SetLevel(LogLevel::Nothing);
  EXPECT_THAT(printed, testing::StartsWith("error: no network\nerror: too far\n"));
  EXPECT_THAT(printed, HasSubstr("FailDeepInside"));
  EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST(Log, ListenersHearEveryThreadAndMayLogThemselves) {
  int heard = 0;
  {
    LogListener listener([&](const LogMessage&) {
      ++heard;
      Log::Info("heard");
      throw std::runtime_error("a listener's own fault");
    });
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i)
      threads.emplace_back([] {
        for (int n = 0; n < 50; ++n) Log::Info("{}", n);
      });
  }
  Log::Info("after");
  EXPECT_EQ(heard, 200);
}

TEST(Log, FillsAFile) {
  std::string path = testing::TempDir() + "log_test.log";
  Log::ToFile(path);
  Log::Warning("kept");
  std::stringstream text;
  text << std::ifstream(path).rdbuf();
  EXPECT_EQ(text.str(), "warning: kept\n");
  EXPECT_THROW(Log::ToFile("/no/such/folder/file"), std::system_error);
  std::remove(path.c_str());
}
