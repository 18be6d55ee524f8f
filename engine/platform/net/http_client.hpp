// Requests over HTTP and HTTPS: one thread serves them all, answers arrive on the main thread.
#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/completion_source.hpp"
#include "engine/core/date_time.hpp"
#include "engine/core/entity.hpp"

enum class HttpOutcome : uint8_t {
  Success,
  ConnectionError,  // no answer, or only a part of it
  ProtocolError,    // an answer with a status of 400 or more
  DataError,        // an answer that can't be used: too long, not the wanted part of the file, no room on the disk
};

// The causes of a failure that callers have to react to; None for any other.
enum class HttpFault : uint8_t {
  None,
  Silence,    // longer than the request allows
  WrongPart,  // a download got something else than the part that it asked for
  TooLong,    // more than the request allows
};

struct HttpHeader {
  std::string Name, Value;
};

struct HttpRequest {
  std::string Method = "GET", Url, Body;
  std::vector<HttpHeader> Headers;

  // If set, the body is written to this file instead of to memory. The text of error pages is dropped then.
  std::filesystem::path ToFile;
  bool Resume = false;  // requests the missing part of the file, and accepts nothing else

  size_t MaxBody = 64 << 20;    // more is an error
  bool FollowRedirects = true;  // if false, the answer is the redirection itself
  double SilenceLimit = 30;     // the call ends after this many seconds of real time without a byte; 0: never
};

// One request. Destroying the call aborts it; the data that has arrived stays in its file.
class HttpCall {
 public:
  ~HttpCall();
  HttpCall(const HttpCall&) = delete;

  Task<HttpOutcome> Done() const { return _ended.Task(); }  // cancelled if the call is destroyed first
  bool IsDone() const { return _ended.Task().Done(); }
  int64_t ReceivedBytes() const;  // of the body, by now

  // Ends it as a connection error. Nothing is written to the file any more when this returns.
  void Abort(std::string why = "aborted", HttpFault fault = HttpFault::None);
  static bool AnyRuns();

  // Valid once it is done. Without an answer the status is 0, and body and headers are empty.
  int Status() const { return _answer.Status; }
  HttpFault Fault() const { return _answer.Fault; }
  const std::string& ErrorText() const { return _answer.Error; }  // doesn't contain the address
  const std::string& Body() const { return _answer.Body; }
  std::string Header(std::string_view name) const;

 private:
  friend class HttpClient;
  struct Transfer;
  struct SilenceWatch;
  struct Answer {
    HttpOutcome Outcome = HttpOutcome::ConnectionError;
    HttpFault Fault = HttpFault::None;
    int Status = 0;
    std::string Error, Body;
    std::vector<HttpHeader> Headers;
  };
  explicit HttpCall(HttpRequest request);
  void LetGo();
  void End(Answer answer);

  std::shared_ptr<Transfer> _transfer;
  CompletionSource<HttpOutcome> _ended{nullptr};
  std::unique_ptr<Entity> _silenceWatch;
  Answer _answer;
  static inline int _running = 0;
};

class HttpClient {
 public:
  HttpClient();
  ~HttpClient();  // calls that still run end with a connection error
  std::unique_ptr<HttpCall> Start(HttpRequest request);

 private:
  friend class HttpCall;
  struct Network;
  std::unique_ptr<Network> _network;  // made with the first request
};

// Percent-encodes everything except letters, digits and "-._~".
std::string EscapeUrl(std::string_view text);

// A date as headers have it: "Wed, 21 Oct 2015 07:28:00 GMT". Nullopt if it is no date.
std::optional<DateTime> ReadHttpDate(const std::string& text);
