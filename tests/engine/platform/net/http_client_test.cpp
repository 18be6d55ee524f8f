/*
 * Runs an HttpClient against a small server in the same process, whose answers each test makes up,
 * including cut, stalled and false ones. A call is started and then goes on while frames are
 * stepped, until its Done task gives the outcome. Broken connections end as ConnectionError, bad
 * HTTP statuses as ProtocolError, and answers that can't be used or stored as DataError. Downloads
 * write straight into a part file, which must at all times be a true beginning of the whole, so
 * that a later call can go on from its end.
 */
#include "engine/platform/net/http_client.hpp"

#include "engine/platform/files.hpp"
#include "tests/support/await.hpp"
#include "tests/support/failing_disk.hpp"
#include "tests/support/loopback_server.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
// 288,890 bytes of running numbers. As they differ from place to place, a piece joined at the
// wrong position shows.
std::string Pack() {
  std::string pack;
  for (int i = 0; i < 60'000; ++i) pack += std::to_string(i);
  return pack;
}

struct Download {
  TempFolder Folder;
  Files::Path Part = Folder / "dungeon.part";
  HttpClient Http;
  // Kept after Get so that status and error can still be read. It is declared after Http and so
  // destroyed before it.
  std::unique_ptr<HttpCall> Call;

  HttpOutcome Get(const LoopbackServer& server, bool resume = true) {
    Call = Http.Start({.Url = server.Url("/pack?key=SECRET"), .ToFile = Part, .Resume = resume});
    return Await(Call->Done());
  }
  std::string Text() const { return Files::Read(Part).value_or("none"); }
};
}  // namespace

TEST(HttpClient, SendsWhatItIsGivenAndNothingOfItsOwn) {
  LoopbackServer server([](auto& request) {
    // The Location is sent with the 201 as well, where it must not be followed.
    return LoopbackAnswer{request.Target == "/old" ? 302 : 201, request.Body, {"Location: /new", "X-Time:  12 \t"}};
  });
  HttpClient http;
  std::string body(2 << 20, 'b');
  for (std::string method : {"PUT", "POST"}) {
    auto call = http.Start({method, server.Url("/a?b=c"), body, {{"X-Key", "v"}}});
    // Even if the server is quick, a call isn't done before Start has returned.
    EXPECT_FALSE(call->IsDone());
    EXPECT_EQ(Await(call->Done()), HttpOutcome::Success);
    // Header names are found in any case, blanks around the value are cut off, and a missing
    // header reads as empty.
    EXPECT_EQ(std::tuple(call->Status(), call->Header("x-time"), call->Header("none")), std::tuple(201, "12", ""));
    EXPECT_TRUE(call->Body() == body) << call->ErrorText();
    EXPECT_EQ(call->ReceivedBytes(), int64_t(body.size()));
    auto sent = server.Requests().back();
    EXPECT_EQ(std::tuple(sent.Method, sent.Target, sent.Headers["x-key"]), std::tuple(method, "/a?b=c", "v"));
    // HTTP libraries like to add these two by themselves.
    EXPECT_FALSE(sent.Headers.contains("content-type") || sent.Headers.contains("accept-encoding"));
  }
  auto moved = http.Start({.Url = server.Url("/old")});
  EXPECT_EQ(Await(moved->Done()), HttpOutcome::Success);
  EXPECT_EQ(server.Requests().back().Target, "/new");
}

TEST(HttpClient, ACutDownloadGoesOnWhereItEnded) {
  LoopbackServer server([cut = true](auto&) mutable {
    // The exchange returns true once and false from then on, so just the first answer is cut.
    return LoopbackAnswer{.Body = Pack(),
                          .CutAfter = std::exchange(cut, false) ? std::optional(100'000) : std::nullopt};
  });
  Download download;
  EXPECT_EQ(download.Get(server), HttpOutcome::ConnectionError);
  EXPECT_TRUE(download.Text() == Pack().substr(0, 100'000));
  EXPECT_EQ(download.Get(server), HttpOutcome::Success);
  EXPECT_TRUE(download.Text() == Pack());
  EXPECT_EQ(server.Requests().back().Headers["range"], "bytes=100000-");
  // Without resuming, the full file is written anew. Appending would double it.
  EXPECT_EQ(download.Get(server, false), HttpOutcome::Success);
  EXPECT_TRUE(download.Text() == Pack());
}

TEST(HttpClient, WhatIsNotTheRestOfTheFileLeavesItAsItIs) {
  struct {
    LoopbackAnswer Answer;
    HttpOutcome Outcome;
    int Status;
    // The part holds 4 bytes, so the rest from byte 4 is asked for. A 200 brings the whole and
    // this 206 a range from byte 0: adding either would spoil the file. The 503 page is no content
    // at all, and a body of 2 bytes has no byte 4, hence the 416.
    std::string Error;
  } cases[] = {
      {{.Body = Pack(), .IgnoresRange = true},
       HttpOutcome::DataError,
       200,
       "the server answered 200 to a range request"},
      {{206, Pack(), {"Content-Range: bytes 0-5/6"}},
       HttpOutcome::DataError,
       206,
       "the server answered 206 to a range request"},
      {{503, "<html>", {"Retry-After: 30"}}, HttpOutcome::ProtocolError, 503, "HTTP status 503"},
      {{.Body = "12"}, HttpOutcome::ProtocolError, 416, "HTTP status 416"},
  };
  for (auto& [answer, outcome, status, error] : cases) {
    LoopbackServer server([&](auto&) { return answer; });
    Download download;
    Files::WriteFlushed(download.Part, "1234");
    EXPECT_EQ(download.Get(server), outcome);
    EXPECT_EQ(std::tuple(download.Call->Status(), download.Call->ErrorText()), std::tuple(status, error));
    EXPECT_EQ(download.Text(), "1234");
    if (status == 503) EXPECT_EQ(download.Call->Header("Retry-After"), "30");
  }
}

TEST(HttpClient, AFullDiskAndAnEndlessAnswerAreToldAsWhatTheyAre) {
  LoopbackServer server([](auto&) { return LoopbackAnswer{.Body = Pack()}; });
  Download download;
  {
    // Works until the end of the block, so the next Get finds a sound disk again.
    FailingDisk disk(5, FailingDisk::Fails);
    EXPECT_EQ(download.Get(server), HttpOutcome::DataError);
  }
  EXPECT_EQ(download.Call->ErrorText(), "No space left on device");
  // What was written before the error must be a true beginning, because the next call resumes from
  // it.
  EXPECT_TRUE(Pack().starts_with(download.Text()));
  EXPECT_EQ(download.Get(server), HttpOutcome::Success);
  EXPECT_TRUE(download.Text() == Pack());

  // The body is kept in memory here, and MaxBody ends the call before more than that piles up.
  auto call = download.Http.Start({.Url = server.Url(), .MaxBody = 1000});
  EXPECT_EQ(Await(call->Done()), HttpOutcome::DataError);
  EXPECT_LE(call->Body().size(), 1000u);
}

TEST(HttpClient, ASilentServerIsGivenUpAndItsPartKept) {
  LoopbackServer server([](auto&) { return LoopbackAnswer{.Body = Pack(), .StallAfter = 5000}; });
  Download download;
  auto call = download.Http.Start({.Url = server.Url(), .ToFile = download.Part});
  ASSERT_TRUE(FramesUntil([&] { return call->ReceivedBytes() == 5000; }));
  // Silence is counted in frame time, so no real waiting is needed: after 29.9 s the call still
  // runs, and 0.2 s more takes it past the limit of 30.
  FrameLoop::Step(0);
  FrameLoop::Step(29.9);
  EXPECT_FALSE(call->IsDone());
  FrameLoop::Step(0.2);
  EXPECT_EQ(call->Done().Result(), HttpOutcome::ConnectionError);
  EXPECT_EQ(call->ErrorText(), "no data for 30 s");
  EXPECT_TRUE(download.Text() == Pack().substr(0, 5000));
}

TEST(HttpClient, NothingIsWrittenOnceACallIsAbortedOrGone) {
  // 30 MiB, so that the transfer is still under way when it is stopped.
  LoopbackServer server([](auto&) { return LoopbackAnswer{.Body = std::string(30 << 20, 'x')}; });
  Download download;
  for (bool abort : {true, false}) {
    auto call = download.Http.Start({.Url = server.Url(), .ToFile = download.Part});
    // Taken beforehand, because the task must still be readable after the call itself is
    // destroyed.
    auto done = call->Done();
    ASSERT_TRUE(FramesUntil([&] { return call->ReceivedBytes() > 0; }));
    if (abort) {
      call->Abort();
      // An abort is an outcome that can be read, whereas destroying the call cancels the task.
      EXPECT_EQ(done.Result(), HttpOutcome::ConnectionError);
    } else {
      call.reset();
      EXPECT_EQ(done.State(), TaskState::Cancelled);
    }
    Files::WriteFlushed(download.Part, "mine");
    // The end is set once, when the lambda is made. Frames then run for 50 ms of real time, which
    // gives a late write the chance to show itself in the file.
    FramesUntil([until = std::chrono::steady_clock::now() + std::chrono::milliseconds(50)] {
      return std::chrono::steady_clock::now() > until;
    });
    EXPECT_EQ(download.Text(), "mine");
  }
}

TEST(HttpClient, ErrorsHoldNothingOfTheAddress) {
  LoopbackServer server([](auto&) { return LoopbackAnswer{302, "", {"Location: file:///etc/SECRET"}}; });
  HttpClient http;
  // Each fails in another way: a refused connection, a name that can't be resolved, a scheme that
  // isn't allowed, an address that can't be parsed, none at all, and a redirect to a local file.
  // The error must say something, but without quoting the address.
  std::vector<std::string> urls{"http://127.0.0.1:1/?auth=SECRET",
                                "http://SECRET.invalid/",
                                "file:///SECRET",
                                "ht tp:SECRET",
                                "",
                                server.Url("/SECRET")};
  for (auto& url : urls) {
    auto call = http.Start({.Url = url});
    EXPECT_EQ(Await(call->Done()), HttpOutcome::ConnectionError) << url;
    EXPECT_EQ(call->ErrorText().find("SECRET"), std::string::npos) << call->ErrorText();
    EXPECT_NE(call->ErrorText(), "");
  }
}

TEST(HttpClient, EndsWhatRunsWhenItEnds) {
  LoopbackServer server([](auto&) { return LoopbackAnswer{.Body = "abc", .StallAfter = 1}; });
  auto http = std::make_unique<HttpClient>();
  auto call = http->Start({.Url = server.Url()});
  ASSERT_TRUE(FramesUntil([&] { return call->ReceivedBytes() == 1; }));
  // The call outlives its client, which has to end it. Otherwise nobody would complete the task
  // and the wait below would be in vain.
  http.reset();
  EXPECT_EQ(Await(call->Done()), HttpOutcome::ConnectionError);
}

TEST(HttpClient, EscapesAllThatMeansSomethingInAnAddress) {
  // Escaping goes by UTF-8 bytes, so one accented letter becomes two escapes. A blank becomes %20,
  // and a real plus is escaped so that it can't be taken for a blank.
  EXPECT_EQ(EscapeUrl("A-z_0.~ +/?&=%\u00e9"), "A-z_0.~%20%2B%2F%3F%26%3D%25%C3%A9");
}
