/*
 * Drives the analytics client through batching, retries, sessions and shutdown without waiting for
 * real time. The Uploader fixture builds a client over a temporary folder, a clock that it sets by
 * hand and, mostly, a transport whose answers the test gives. A test logs events, moves the clock
 * with TickAt, answers the open request and then reads the sent bodies, the reported outcomes or
 * the queue file. The last two tests do without the fixture and exercise the event queue and the
 * static front.
 */
#include <gmock/gmock.h>

#include <cmath>

#include "engine/platform/files.hpp"
#include "engine/platform/net/http_client.hpp"
#include "game/analytics/uploader/big_query_analytics.hpp"
#include "tests/support/await.hpp"
#include "tests/support/loopback_server.hpp"
#include "tests/support/scripted_clients.hpp"
#include "tests/support/temp_folder.hpp"

using namespace BigQueryAnalytics;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {
// Holds a reference to the fixture's number, so setting Now moves the client's time at once. At
// Now = 10 the wall clock reads 1'700'000'010'000 ms.
struct HeldClock : IClock {
  double& Now;
  explicit HeldClock(double& now) : Now(now) {}
  int64_t UnixMs() const override { return 1'700'000'000'000 + int64_t(Now * 1000); }
  double Seconds() const override { return Now; }
};

// Send notes the body and returns a task that stays open until the test answers through Asked,
// which lets a test act while a batch is under way.
struct ScriptedTransport : IBatchTransport {
  Questions<SendResult> Asked;
  std::vector<std::string> Bodies;
  Task<SendResult> Send(std::string, std::string body) override {
    Bodies.push_back(std::move(body));
    return Asked.Ask();
  }

  std::vector<std::string> LeftToSystem;
  bool HasSystem = false, IsSystemReady = false;
  bool CanSendOnUnload() const override { return HasSystem; }
  bool SendOnUnload(const std::string&, const std::string& body) override {
    // A body is noted only when it is accepted, so LeftToSystem lists exactly what the client was
    // told had been taken.
    if (IsSystemReady) LeftToSystem.push_back(body);
    return IsSystemReady;
  }
};

struct Uploader : testing::Test {
  TempFolder Folder;
  double Now = 0;
  ClientConfig Config{.Endpoint = "http://127.0.0.1/", .AppVersion = "1.2", .AutomaticEvents = false};
  Ref<ScriptedTransport> Transport;
  std::unique_ptr<BigQueryAnalytics::AnalyticsClient> Client;
  std::vector<std::string> Outcomes;

  void Start(std::unique_ptr<IBatchTransport> transport) {
    // The new client is constructed before the assignment destroys the one it replaces, so on a
    // restart both exist over the same folder for a moment.
    Client = std::make_unique<BigQueryAnalytics::AnalyticsClient>(
        Config, std::make_unique<FileAnalyticsStorage>(Folder.Path), std::move(transport),
        std::make_unique<HeldClock>(Now));
    Client->BatchSent.Add(Client.get(), [this](int count) { Outcomes.push_back(fmt::format("Sent {}", count)); });
    Client->BatchFailed.Add(Client.get(), [this](const std::string& why) { Outcomes.push_back(why); });
  }
  void Start() {
    auto transport = std::make_unique<ScriptedTransport>();
    // The reference has to be taken before the move, because from then on the client owns the
    // transport.
    Transport = transport.get();
    Start(std::move(transport));
  }
  // The 5 is the event's own time in milliseconds and comes back as "timestamp_ms":5 in the body.
  void Log(std::string_view name, const NamedValues& parameters = {}) { Client->Enqueue(name, parameters, 5); }
  void TickAt(double now) {
    Now = now;
    Client->Tick();
  }
  void Answer(int64_t status) { Transport->Asked.Answer({status, ""}); }
  size_t Sent() const { return Transport->Bodies.size(); }
};

TEST_F(Uploader, WritesBatchesAsTheServerReadsThem) {
  Config.Header = {{"game", std::string("k")}};
  Start();
  Client->SetUserId("u\"1");
  Client->SetUserProperty("language", "el");
  // An event without a name is not sent at all. In the next one the parameter without a key is
  // left out, and the NaN is written as null because JSON has no such number.
  Log("", {{"never", int64_t(1)}});
  Log("open", {{"n", int64_t(3)}, {"", int64_t(4)}, {"r", std::nan("")}, {"t", std::string("a\n\u2028\x01")}});
  TickAt(0);
  std::string body = Transport->Bodies.at(0);
  // The searched text is 12 characters long, so id points at the first character of the value. Of
  // the 33 characters from there the first that is no hex digit must be at 32, the closing quote.
  // The digits are then cut out, which leaves an empty id to compare with.
  const size_t id = body.find("\"event_id\":\"") + 12;
  EXPECT_EQ(body.substr(id, 33).find_first_not_of("0123456789abcdef"), 32u);
  body.erase(id, 32);
  EXPECT_EQ(body, R"({"game":"k","sent_at_ms":1700000000000,"user_id":"u\"1",)"
                  R"("user_properties":[{"key":"language","string_value":"el"}],"events":[{"event_id":"",)"
                  R"("event_name":"open","timestamp_ms":5,"session_id":1700000000,"session_number":1,)"
                  R"("app_version":"1.2","params":[{"key":"n","int_value":3},{"key":"r","double_value":null},)"
                  R"({"key":"t","string_value":"a\n\u2028\u0001"}]}]})");
}

TEST_F(Uploader, KeepsWhatMayYetArriveAndDropsWhatNeverWill) {
  struct Case {
    int Status;
    std::string Outcome;
  };
  for (const auto& [status, outcome] : {Case{200, "Sent 1"}, Case{204, "Sent 1"}, Case{400, "Dropped 1 events: 400 "},
                                        Case{404, "Dropped 1 events: 404 "}, Case{302, "Will retry 1 events: 302 "},
                                        Case{408, "Will retry 1 events: 408 "}, Case{429, "Will retry 1 events: 429 "},
                                        Case{503, "Will retry 1 events: 503 "}}) {
    LoopbackServer server([&](auto&) {
      // The Location header would bring a second request if the client followed the 302, and the
      // long body must not turn up in the reported outcome.
      return LoopbackAnswer{.Status = status, .Body = std::string(5000, 'x'), .Headers = {"Location: /elsewhere"}};
    });
    HttpClient http;
    Config.Endpoint = server.Url("/events");
    Start(std::make_unique<HttpBatchTransport>(http));
    Log("one");
    TickAt(0);
    ASSERT_TRUE(FramesUntil([&] { return !Outcomes.empty(); }));
    EXPECT_THAT(std::exchange(Outcomes, {}), ElementsAre(outcome));
    EXPECT_EQ(server.Requests().size(), 1u) << "a redirection loses the events";
    EXPECT_EQ(server.Requests()[0].Method, "POST");
    Client.reset();
    // The cases that will be retried leave their event in the queue file. Without this the next
    // case would start with it and report more than one event.
    std::filesystem::remove(Folder / "queue");
  }
}

// An unanswered request is given up after 60 seconds. The first retry comes 30 seconds later, at
// 90, and after the 503 the next one comes 60 seconds later, at 150.
TEST_F(Uploader, TriesAgainEverMoreSeldom) {
  Start();
  Log("one");
  TickAt(0);
  TickAt(59);
  EXPECT_THAT(Outcomes, ElementsAre());
  TickAt(60);
  EXPECT_THAT(std::exchange(Outcomes, {}), ElementsAre("Will retry 1 events: 0 No answer from the server"));
  // The request has already been given up, so this answer adds no "Sent" to the outcomes. Neither
  // Flush nor Hide cuts the pause short: at 89 there is still one body.
  Answer(200);  // too late
  Client->Flush();
  TickAt(89);
  Client->Hide();
  EXPECT_EQ(Sent(), 1u);
  TickAt(90);
  EXPECT_EQ(Sent(), 2u);
  Answer(503);
  TickAt(149);
  EXPECT_EQ(Sent(), 2u);
  TickAt(150);
  Answer(200);
  EXPECT_THAT(Outcomes, ElementsAre("Will retry 1 events: 503 ", "Sent 1"));

  Log("two");
  TickAt(151);
  EXPECT_EQ(Sent(), 3u) << "the pause between batches";
  Client->Flush();
  TickAt(152);
  EXPECT_EQ(Sent(), 4u);
}

// Each Start over the same folder counts a session, so the third client sends number 3 along with
// the events stored by the earlier ones. The 10000 is the ten seconds before Quit in milliseconds.
TEST_F(Uploader, KeepsEventsAndSessionsOverTheEndOfTheGame) {
  Config.AutomaticEvents = true;
  Start();
  Now = 10;
  Client->Quit();
  Start();
  // This line breaks off in the middle of its JSON. The next start must skip it and still read the
  // whole lines before it.
  Files::Append(Folder / "queue", "\n{\"event_id\":\"torn");
  Start();
  TickAt(10);
  const std::string& body = Transport->Bodies.at(0);
  EXPECT_THAT(body, testing::AllOf(HasSubstr("first_open"), HasSubstr("user_engagement"), HasSubstr("10000"),
                                   HasSubstr("\"session_number\":3"), testing::Not(HasSubstr("torn"))));
  Answer(200);

  Client->Hide();
  // Being hidden for the full timeout makes Show begin session 4, while first_open isn't sent a
  // second time.
  Now += Config.SessionTimeoutSeconds;
  Client->Show();
  TickAt(Now);
  EXPECT_THAT(Transport->Bodies.back(), HasSubstr("\"session_number\":4"));
  EXPECT_THAT(Transport->Bodies.back(), testing::Not(HasSubstr("first_open")));
}

TEST_F(Uploader, LeavesToTheSystemWhatStillWaitsWhenTheGameIsHidden) {
  Start();
  Log("travelling");
  TickAt(0);
  Log("waiting");
  Transport->HasSystem = true;
  // The system refuses at the first Hide, so the event has to go on waiting and be offered again
  // at the second.
  Client->Hide();
  Transport->IsSystemReady = true;
  Client->Hide();
  EXPECT_THAT(Transport->LeftToSystem,
              ElementsAre(testing::AllOf(HasSubstr("waiting"), testing::Not(HasSubstr("travelling")))));
  // The batch under way stays in the file until its answer comes, since it could still fail. What
  // the system took is not written back, so after the 200 the file is empty.
  EXPECT_THAT(Files::Read(Folder / "queue"), testing::Optional(HasSubstr("travelling")));
  Answer(200);
  EXPECT_EQ(Files::Read(Folder / "queue"), "");
}

TEST(EventQueue, LosesTheOldestThatWaitWhenItIsFull) {
  // Each short event weighs 4, its three letters and a line break, so 12 holds three of them.
  EventQueue queue(12);
  queue.Add("aaa");
  queue.Add("bbb");
  EXPECT_THAT(queue.Begin(1, 1), ElementsAre("aaa")) << "one goes whatever its size";
  // A second batch can't begin before Complete ends the first.
  EXPECT_THROW(queue.Begin(1, 1), std::logic_error);
  queue.Add("ccc");
  queue.Add("ddd");
  // Adding "ddd" would make 16, so "bbb" goes as the oldest that waits. "aaa" is older but already
  // under way and may not be dropped.
  EXPECT_EQ(queue.Joined(), "aaa\nccc\nddd");
  // Two events would weigh 8, over the limit of 7, so only the first is returned.
  EXPECT_THAT(queue.PeekWaiting(9, 7), ElementsAre("ccc"));
  // An event larger than the whole queue pushes out all that wait and isn't kept itself.
  queue.Add(std::string(50, 'e'));
  EXPECT_EQ(queue.Joined(), "aaa");
  queue.Complete();
  EXPECT_EQ(queue.Bytes(), 0);
}

TEST(BigQueryAnalyticsFront, HandsOverWhatWasToldBeforeTheStart) {
  TempFolder folder;
  // No client exists yet, so the front has to hold the event and the user id until Start gives it
  // one.
  LogEvent("early", {{"n", int64_t(1)}});
  SetUserId("me");
  auto transport = std::make_unique<ScriptedTransport>();
  const Ref<ScriptedTransport> sent = transport.get();
  Start(std::make_unique<BigQueryAnalytics::AnalyticsClient>(
      ClientConfig{}, std::make_unique<FileAnalyticsStorage>(folder.Path), std::move(transport)));
  LogEvent("late");
  Flush();
  for (int frame = 0; frame < 60; ++frame) FrameLoop::Step(1. / 60);
  const std::string all = fmt::format("{}", fmt::join(sent->Bodies, ""));
  EXPECT_THAT(all, testing::AllOf(HasSubstr("\"early\""), HasSubstr("\"user_id\":\"me\"")));
  // The front keeps its state in statics, which would otherwise carry this client over into other
  // tests.
  ResetStatics();
}
}  // namespace
