#include <gmock/gmock.h>

#include "engine/platform/net/http_client.hpp"
#include "engine/platform/preferences.hpp"
#include "game/services/time/ntp_time.hpp"
#include "game/services/time/time_function.hpp"
#include "tests/logged.hpp"
#include "tests/support/await.hpp"
#include "tests/support/loopback_server.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
const std::string Head = "\x1C\x02" + std::string(38, '\0');  // the start of an answer from a synchronised server
// 2024-01-01 00:00:00.5
const std::string Reply = Head + std::string("\xE9\x3C\x7F\x00\x80\0\0\0", 8);
}  // namespace

TEST(TrustedTime, TakesASenselessTimeZoneAnew) {
  for (int hours : {INT_MIN, -15, 15, INT_MAX}) {
    TempFolder folder;
    Preferences preferences(folder / "preferences.json");
    preferences.Set("NTPTimeDateTimeProvider-TimeZoneCached", 1);
    preferences.Set("NTPTimeDateTimeProvider-TimeZoneHours", hours);
    const DeviceDateTimeProvider clock(preferences, DateTime(2024, 1, 1));
    FrameLoop::Step();
    EXPECT_LE(std::abs((clock.Now() - clock.UtcNow()).TotalHours()), 14);
  }
  TakeWarnings();
}

TEST(TrustedTime, TriesEachServerTwiceAndThenCountsOnByItself) {
  std::atomic<int> askedFirst = 0;
  LoopbackUdp broken([&](const std::string&) {  // the first answer is too short, the others contain no time
    return ++askedFirst == 1 ? Reply.substr(0, 47) : std::string(48, '\0');
  });
  LoopbackUdp good([](const std::string& request) {
    return request == '\x1B' + std::string(47, '\0') ? std::optional(Reply) : std::nullopt;
  });
  TempFolder folder;
  Preferences preferences(folder / "preferences.json");
  preferences.Set("NTPTimeDateTimeProvider-TimeZoneCached", 1);
  preferences.Set("NTPTimeDateTimeProvider-TimeZoneHours", -3);

  auto trusted = std::make_unique<NTPTimeDateTimeProvider>(
      preferences, fmt::format("127.0.0.1:{},127.0.0.1:{}", broken.Port(), good.Port()));
  std::vector<bool> told;
  trusted->DateTimeSynchronized.Add(trusted.get(), [&](bool succeeded) { told.push_back(succeeded); });
  for (size_t attempts = 1; attempts <= 3; ++attempts) {
    EXPECT_FALSE(trusted->IsDateTimeSynchronized());
    ASSERT_TRUE(FramesUntil([&] { return told.size() == attempts; }));
    FrameLoop::Step(5);
  }
  EXPECT_EQ(told, (std::vector{false, false, true}));
  EXPECT_EQ(askedFirst, 2);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre("[TimeSync] Failed: No time data received"));
  EXPECT_EQ(trusted->UtcNow(), DateTime(2024, 1, 1, 0, 0, 5, 500));

  DateTimeProvider clock(trusted.get());
  clock.AdditionalDays = 2;
  clock.AdditionalMinutes = -1;
  EXPECT_EQ(clock.Now(), DateTime(2024, 1, 2, 20, 59, 5, 500));
}

TEST(TrustedTime, OnlyASynchronisedServerIsBelievedAndInEveryEra) {
  for (const char* head : {"\xDC\x02", "\x1C\0", "\x1C\x10", "\x1B\x02", "\x1D\x02"}) {  // wrong leap, stratum or mode
    std::string reply = Reply;
    reply.replace(0, 2, head, 2);
    EXPECT_THROW(NTPTimeDateTimeProvider::ParseData(reply), std::runtime_error) << int(uint8_t(head[0]));
  }
  EXPECT_EQ(NTPTimeDateTimeProvider::ParseData(Reply), DateTime(2024, 1, 1, 0, 0, 0, 500));
  EXPECT_EQ(NTPTimeDateTimeProvider::ParseData(Head + "\xFF\xFF\xFF\xFF" + std::string(4, '\0')),
            DateTime(2036, 2, 7, 6, 28, 15));
  EXPECT_EQ(NTPTimeDateTimeProvider::ParseData(Head + std::string("\0\0\0\x01\0\0\0\0", 8)),
            DateTime(2036, 2, 7, 6, 28, 17));
}

TEST(TrustedTime, ASilentServerIsGivenUpAfterFiveSeconds) {
  std::atomic<bool> wasAsked = false;
  LoopbackUdp silent([&](const std::string&) {
    wasAsked = true;
    return std::nullopt;
  });
  TempFolder folder;
  Preferences preferences(folder / "preferences.json");
  auto trusted = std::make_unique<NTPTimeDateTimeProvider>(preferences, fmt::format("127.0.0.1:{}", silent.Port()));
  ASSERT_TRUE(FramesUntil([&] { return bool(wasAsked); }));
  FrameLoop::Step(4);
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
  FrameLoop::Step(1.1);
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_LT(std::abs((trusted->UtcNow() - DateTime::UtcNow()).TotalSeconds()), 5);
}

TEST(TrustedTime, AFunctionOnTheWebTellsItToo) {
  const DateTime halfPastTwo(2024, 3, 5, 14, 30, 0);
  struct Row {
    std::string Told;
    std::optional<DateTime> Utc;
  };
  for (const Row& row : {Row{"2024-03-05T14:30:00Z", halfPastTwo}, Row{"2024-03-05T20:00:00+05:30", halfPastTwo},
                         Row{"2024-03-05T11:00:00.000-03:30", halfPastTwo}, Row{"half past two", std::nullopt},
                         Row{"2024-03-05T14:30:00+soon", std::nullopt}}) {
    SCOPED_TRACE(row.Told);
    const LoopbackServer server(
        [&](auto&) { return LoopbackAnswer{.Body = fmt::format(R"({{"serverTime":"{}"}})", row.Told)}; });
    TempFolder folder;
    Preferences preferences(folder / "preferences.json");
    HttpClient http;
    auto trusted = std::make_unique<FirebaseFunctionsServerDateTimeProvider>(preferences, http, server.Url());
    std::optional<bool> succeeded;
    trusted->DateTimeSynchronized.Add(trusted.get(), [&](bool now) { succeeded = now; });
    ASSERT_TRUE(FramesUntil([&] { return succeeded.has_value(); }));
    EXPECT_EQ(*succeeded, row.Utc.has_value());
    if (row.Utc) EXPECT_LT(std::abs((trusted->UtcNow() - *row.Utc).TotalSeconds()), 5);
    EXPECT_EQ(TakeErrors().size(), row.Utc ? 0u : 1u);
  }
}
