// The rules by which packs are fetched.
#include "game/content/packs/content_pack_plan.hpp"

#include "game/content/packs/content_pack_analytics.hpp"
#include "game/content/packs/content_pack_progress.hpp"
#include "game/content/packs/files/content_pack_device.hpp"

namespace {
using namespace ContentPackPlan;
using enum ContentPackError;
constexpr int64_t MB = 1 << 20;

// The checksum is in capitals, while the cleanup test reports it in small letters, so the
// comparison has to ignore case.
ContentPackManifestEntry PackWith(std::string id, std::vector<std::pair<std::string, int64_t>> files) {
  ContentPackManifestEntry pack{.Id = std::move(id)};
  for (auto& [name, size] : files) pack.Files.push_back({.Name = name, .Size = size, .Md5 = "AB"});
  return pack;
}
std::string IdOf(const ContentPackManifestEntry* pack) { return pack ? pack->Id : "none"; }

TEST(ContentPackPlan, AnAssetBelongsToTheSmallestPackWithAllOfItsFiles) {
  const std::vector packs{PackWith("large", {{"a", 5}, {"b", 5}, {"c", 9}}), PackWith("small", {{"a", 5}, {"b", 5}}),
                          PackWith("equal", {{"b", 5}, {"a", 5}}), PackWith("other", {{"d", 1}})};
  const auto packFor = [&](std::vector<std::string> bundles) { return IdOf(PackFor(packs, bundles)); };
  // "large" has both files too, but with 19 bytes against 10. "equal" ties with "small", and the
  // earlier one wins. A file that no pack contains, such as "installed", is ignored.
  EXPECT_EQ(packFor({"a", "b", "installed"}), "small");
  // No pack has both files, so one that has a part of them must do.
  EXPECT_EQ(packFor({"d", "c"}), "other");
  EXPECT_EQ(packFor({"installed"}), "none");
  EXPECT_EQ(Union(packs).size(), 4u);
}

TEST(ContentPackPlan, PartsCountAndWhatNobodyVouchesForGoes) {
  const auto pack = PackWith("pack", {{"whole", 10}, {"begun", 10}, {"overfull", 10}});
  const auto missing = Missing(pack.Files, [](auto& name) { return name == "whole" ? 10 : -1; });
  // "whole" has its full size and isn't missing. "begun" lacks 10 - 3 = 7 bytes. The part of
  // "overfull" is longer than the file, which counts as 0 and not as -2.
  EXPECT_EQ(MissingBytes(missing, [](auto& name) { return name == "begun" ? 3 : 12; }), 7);
  EXPECT_THROW(MissingBytes(PackWith("bad", {{"a", -1}}).Files, [](auto&) { return 0; }), std::invalid_argument);

  const ContentPackManifest manifest{.Packs = {pack}};
  const std::vector<std::string> onDisk{"whole", "begun.part", "begun", "overfull", "old", "old.part"};
  // A file stays only if its known checksum is the one in the manifest. "begun" has another and
  // "overfull" has none, so both go. The part of "begun" stays, since its download can go on,
  // while parts of unknown files go with them.
  const auto gone = Cleanup(manifest, onDisk, [](auto& name) -> std::optional<std::string> {
    if (name == "overfull") return std::nullopt;
    return name == "whole" ? "ab" : "cd";
  });
  EXPECT_EQ(gone, (std::vector<std::string>{"begun", "overfull", "old", "old.part"}));
}

TEST(ContentPackPlan, EachFailureIsWhatThePlayerCanDoSomethingAbout) {
  // Whether bytes have arrived tells a lost connection from a missing one. A full disk, known by
  // the flag or by the system's message, outweighs both and isn't tried again. Of the answers with
  // an error code, 404 is final, while 408, 429 and 503 may pass.
  const struct {
    HttpOutcome Outcome;
    int Code;
    std::string Text;
    int64_t Received;
    bool OutOfSpace;
    ContentPackError Error;
    bool IsRetried;
  } cases[] = {
      {HttpOutcome::ConnectionError, 0, "", 0, false, NoInternet, true},
      {HttpOutcome::ConnectionError, 0, "", 1, false, Interrupted, true},
      {HttpOutcome::ConnectionError, 0, "", 1, true, NoSpace, false},
      {HttpOutcome::DataError, 200, "No space left on device", 1, false, NoSpace, false},
      {HttpOutcome::DataError, 200, "", 1, false, Interrupted, true},
      {HttpOutcome::DataError, 500, "", 1, false, Server, true},
      {HttpOutcome::ProtocolError, 404, "", 0, false, Server, false},
      {HttpOutcome::ProtocolError, 408, "", 0, false, Server, true},
      {HttpOutcome::ProtocolError, 429, "", 0, false, Server, true},
      {HttpOutcome::ProtocolError, 503, "", 0, false, Server, true},
  };
  for (const auto& c : cases) {
    const auto error = Classify(c.Outcome, c.Code, c.Text, c.Received, c.OutOfSpace);
    EXPECT_EQ(EnumName(error), EnumName(c.Error)) << c.Code << c.Text;
    EXPECT_EQ(ShouldRetry(error, c.Code), c.IsRetried) << c.Code << c.Text;
  }
}

TEST(ContentPackPlan, AServerMayAskForMorePatienceButNotForEver) {
  const DateTime now(2015, 10, 21, 7, 0, 0, 0, DateTimeKind::Utc);
  // A header holds either seconds or a date. A date in the past means no wait, but a negative,
  // unreadable or huge number counts as no header at all.
  const std::pair<std::string, std::optional<double>> headers[] = {
      {" 120 ", 120},
      {"0", 0},
      {"-5", {}},
      {"", {}},
      {"soon", {}},
      {"99999999999999", {}},
      {"99999999999999999999999", {}},
      {"Wed, 21 Oct 2015 07:28:00 GMT", 28 * 60},
      {"Wed, 21 Oct 2015 06:28:00 GMT", 0},
  };
  for (const auto& [header, seconds] : headers) {
    const auto wait = RetryAfter(header, now);
    EXPECT_EQ(wait ? std::optional(wait->TotalSeconds()) : std::nullopt, seconds) << header;
  }
  EXPECT_EQ(RetryDelay(0, 429, TimeSpan(0, 0, 30)).TotalSeconds(), 30);
  // After a 429 the wait is at least 11 seconds, even if the server asks for 5; a longer wish such
  // as 30 is granted.
  EXPECT_EQ(RetryDelay(0, 429, TimeSpan(0, 0, 5)).TotalSeconds(), 11);
  EXPECT_EQ(RetryDelay(0, 503, {}).TotalSeconds(), 2);
  // Without a wish the delay grows with the tries, from 2 seconds at the first to 5 at the eighth.
  EXPECT_EQ(RetryDelay(7, 503, {}).TotalSeconds(), 5);
}

TEST(ContentPackPlan, ProgressDoesNotFallBackWhenADownloadBeginsAgain) {
  ContentPackProgress progress;
  EXPECT_FALSE(progress.IsReady());
  progress.Track({.PackId = "a", .State = ContentPackState::Missing, .Bytes = 100});
  progress.Update({.PackId = "a", .State = ContentPackState::Downloading, .Bytes = 100, .DoneBytes = 50});
  progress.Update({.PackId = "a", .State = ContentPackState::Failed, .Bytes = 100, .DoneBytes = 60});
  EXPECT_EQ(progress.Failure()->PackId, "a");
  progress.Update({.PackId = "a", .State = ContentPackState::Downloading, .Bytes = 40});
  // The new start reports only the 40 bytes that are left and none done. The 60 from before are
  // kept, so the total is still 60 + 40 = 100.
  EXPECT_EQ(std::pair(progress.DoneBytes(), progress.Bytes()), std::pair(60l, 100l));
  // A pack that was never tracked is refused.
  EXPECT_FALSE(progress.Update({.PackId = "b"}));
  progress.Update({.PackId = "a", .Bytes = 100, .DoneBytes = 100});
  EXPECT_TRUE(progress.IsReady());
  EXPECT_EQ(progress.Fraction(), 1);
}

TEST(ContentPackPlan, BytesAreToldInRoundMegabytes) {
  EXPECT_EQ(RoundMegabytes(1), 1);
  // Halves go to the even neighbour, so 2.5 becomes 2 and 3.5 becomes 4, yet a single byte still
  // shows as 1.
  EXPECT_EQ(RoundMegabytes(5 * MB / 2), 2);
  EXPECT_EQ(RoundMegabytes(7 * MB / 2), 4);
  // 54,300,000 bytes divided by 1,048,576 are 51.78, shown as 51.8.
  EXPECT_EQ(ToString({.PackId = "a",
                      .State = ContentPackState::Failed,
                      .Bytes = 54'300'000,
                      .DoneBytes = MB,
                      .Error = Server,
                      .ResponseCode = 404}),
            "a: failed (Server 404) at 1.0 of 51.8 MB");
  EXPECT_EQ(ContentPackAnalytics::FreeMegabytes(ContentPackDiskSpace::Unknown), -1);
  EXPECT_EQ(ContentPackAnalytics::FreeMegabytes(3 * MB / 2), 2);
}
}  // namespace
