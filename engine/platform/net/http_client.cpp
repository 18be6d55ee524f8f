/*
 * Runs HTTP requests on one network thread and hands their answers to the main thread. Start puts
 * a Transfer, owned by both sides, into a list and wakes the thread; Serve begins it, lets curl
 * call TakeHeader and TakeBody, and End finishes it and posts the answer. The main thread can let
 * go at any time: LetGo marks the transfer, closes its file and clears Call, so a late answer
 * reaches nobody. The transfer's lock covers the file and the mark, the network's lock the list
 * and the closing flag.
 */
#include "engine/platform/net/http_client.hpp"

#include <curl/curl.h>
#include <signal.h>

#include <charconv>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/core/function_ref.hpp"
#include "engine/core/wait.hpp"
#include "engine/platform/files.hpp"

namespace {
// HTTP header names ignore case. The casts are needed because tolower isn't defined for negative
// values.
bool SameName(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](char x, char y) { return std::tolower(uint8_t(x)) == std::tolower(uint8_t(y)); });
}
std::string_view Trimmed(std::string_view text) {
  size_t begin = text.find_first_not_of(" \t\r\n");
  return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(" \t\r\n") + 1 - begin);
}
const HttpHeader* Find(const std::vector<HttpHeader>& headers, std::string_view name) {
  auto found = std::ranges::find_if(headers, [&](auto& header) { return SameName(header.Name, name); });
  return found == headers.end() ? nullptr : &*found;
}

bool IsThisMachine(const std::string& url) {
  std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), curl_url_cleanup);
  char* host = nullptr;
  if (curl_url_set(parts.get(), CURLUPART_URL, url.c_str(), 0) || curl_url_get(parts.get(), CURLUPART_HOST, &host, 0))
    return false;
  std::string name = host;
  curl_free(host);
  return name == "localhost" || name == "[::1]" || name.starts_with("127.");
}
}  // namespace

// A request that is running. Only the main thread uses `Call`. Members that aren't marked as shared belong to the
// network thread until it has posted the end.
struct HttpCall::Transfer {
  const HttpRequest Request;
  // Null once the call has let go.
  HttpCall* Call;
  int64_t Offset = 0;                           // where the wanted part of the file begins
  std::atomic<int64_t> Received = 0, Sent = 0;  // shared, as are the next three
  // Guards Aborted and File, which the main thread changes in LetGo while the network thread may
  // be writing.
  std::mutex Lock;
  bool Aborted = false;
  std::optional<Files::Writer> File;

  HttpCall::Answer Answer;
  std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> Easy{nullptr, curl_easy_cleanup};
  std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> HeaderLines{nullptr, curl_slist_free_all};

  Transfer(HttpRequest request, HttpCall* call) : Request(std::move(request)), Call(call) {
    std::error_code isMissing;
    if (Request.Resume) Offset = int64_t(std::filesystem::file_size(Request.ToFile, isMissing));
    // Without a file to resume, file_size reports an error and returns -1, and the download starts
    // from the beginning.
    if (isMissing) Offset = 0;
  }

  template <class T> void Option(CURLoption option, T value) { curl_easy_setopt(Easy.get(), option, value); }
  void AddHeader(const std::string& line) {
    // Appending to a list that isn't empty returns the same head. The pointer is released first,
    // or reset would free the list it is about to hold.
    auto* all = curl_slist_append(HeaderLines.get(), line.c_str());
    (void)HeaderLines.release();
    HeaderLines.reset(all);
  }
  int Status() const {
    long status = 0;
    curl_easy_getinfo(Easy.get(), CURLINFO_RESPONSE_CODE, &status);
    return int(status);
  }

  void Prepare() {
    Easy.reset(curl_easy_init());
    Option(CURLOPT_URL, Request.Url.c_str());
    Option(CURLOPT_PROTOCOLS_STR, "http,https");
    // A request may move from http up to https, but one that began with https never drops to http.
    Option(CURLOPT_REDIR_PROTOCOLS_STR, Request.Url.starts_with("http:") ? "http,https" : "https");
    Option(CURLOPT_FOLLOWLOCATION, Request.FollowRedirects ? 1L : 0L);
    Option(CURLOPT_MAXREDIRS, 10L);
    Option(CURLOPT_NOSIGNAL, 1L);
    // An empty proxy also overrides one set in the environment, which couldn't reach this
    // machine's own servers.
    if (IsThisMachine(Request.Url)) Option(CURLOPT_PROXY, "");

    if (Request.Method == "POST" || !Request.Body.empty()) {
      // With the size given, curl doesn't look for a terminating zero, so a body may contain
      // zeros.
      Option(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(Request.Body.size()));
      // curl keeps only the pointer; Request is const and lives as long as the transfer.
      Option(CURLOPT_POSTFIELDS, Request.Body.c_str());
    }
    // This replaces just the method's name: a PUT with a body is set up like a POST.
    if (Request.Method != "GET" && Request.Method != "POST") Option(CURLOPT_CUSTOMREQUEST, Request.Method.c_str());
    for (auto& header : Request.Headers) AddHeader(header.Name + ": " + header.Value);
    if (!Find(Request.Headers, "Content-Type")) AddHeader("Content-Type:");  // otherwise curl adds its own
    AddHeader("Expect:");                                                    // otherwise curl pauses before a long body
    // An offset of 1000 asks for "bytes=1000-", everything from there to the end.
    if (Offset > 0) AddHeader(fmt::format("Range: bytes={}-", Offset));
    Option(CURLOPT_HTTPHEADER, HeaderLines.get());

    Option(CURLOPT_HEADERDATA, this);
    Option(
        CURLOPT_HEADERFUNCTION, +[](char* line, size_t, size_t size, void* self) {
          static_cast<Transfer*>(self)->TakeHeader({line, size});
          return size;
        });
    Option(CURLOPT_WRITEDATA, this);
    Option(
        CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t, size_t size, void* self) {
          return static_cast<Transfer*>(self)->TakeBody({bytes, size}) ? size : size_t(CURL_WRITEFUNC_ERROR);
        });
    Option(CURLOPT_XFERINFODATA, this);
    Option(
        CURLOPT_XFERINFOFUNCTION, +[](void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t sent) {
          static_cast<Transfer*>(self)->Sent = sent;
          return 0;
        });
    // curl reports progress, and with it the sent bytes, only when this is off.
    Option(CURLOPT_NOPROGRESS, 0L);
  }

  void TakeHeader(std::string_view line) {
    if (line.starts_with("HTTP/")) Answer.Headers.clear();  // of an earlier answer, such as a redirection
    // Only the first colon divides, so a time in the value stays whole. The status line and the
    // closing empty line normally have no colon and are passed over.
    if (size_t colon = line.find(':'); colon != line.npos)
      Answer.Headers.push_back({std::string(line.substr(0, colon)), std::string(Trimmed(line.substr(colon + 1)))});
  }

  // Returns false so that callers can pass it straight on; curl then breaks off, and Finish keeps
  // the reason noted here.
  bool Refuse(std::string why, HttpFault fault = HttpFault::None) {
    Answer.Outcome = HttpOutcome::DataError;
    Answer.Fault = fault;
    Answer.Error = std::move(why);
    return false;
  }

  bool TakeBody(std::string_view bytes) {
    // Checked before anything is stored. With a limit of 100 and 90 bytes received, a piece of 20
    // is refused whole. Bytes from an earlier, resumed download don't count.
    if (size_t(Received) + bytes.size() > Request.MaxBody)
      return Refuse(fmt::format("the answer is longer than {} bytes", Request.MaxBody), HttpFault::TooLong);
    if (Request.ToFile.empty())
      Answer.Body += bytes;
    else if (Status() >= 400 || !WriteToFile(bytes))
      return false;
    Received += int64_t(bytes.size());
    return true;
  }

  // The lock is held while writing, so LetGo waits for the piece in hand and nothing reaches the
  // file after it. Finish calls this with no bytes and isAll set: an empty answer thus still
  // creates its file, and an error on closing still counts.
  bool WriteToFile(std::string_view bytes, bool isAll = false) {
    std::lock_guard guard(Lock);
    if (Aborted) return false;
    // Checked before the file is opened, so an unsuitable answer leaves an existing file as it
    // was.
    if (!File && !IsWantedPart())
      return Refuse(fmt::format("the server answered {} to a {} request", Status(), Offset > 0 ? "range" : "file"),
                    HttpFault::WrongPart);
    try {
      if (!File) File.emplace(Request.ToFile, Offset > 0 ? Files::Writer::AtItsEnd : Files::Writer::Anew);
      File->Write(bytes);
      if (isAll) File->Close();
      return true;
    } catch (const std::filesystem::filesystem_error& error) { return Refuse(error.code().message()); }
  }

  bool IsWantedPart() const {
    // Status 200 brings the whole file, which fits only a download from the start; appended to a
    // part, it would spoil it.
    if (Status() == 200) return Offset == 0;
    auto* range = Find(Answer.Headers, "Content-Range");
    if (Status() != 206 || !range || !range->Value.starts_with("bytes ")) return false;
    int64_t begin = -1;
    // The number follows the 6 characters of "bytes ": "bytes 1000-4999/5000" begins at 1000.
    // Without a number begin stays -1, which no offset equals.
    std::from_chars(range->Value.data() + 6, range->Value.data() + range->Value.size(), begin);
    return begin == Offset;
  }

  void Finish(CURLcode result) {
    Answer.Status = Status();
    // The status goes first, since TakeBody itself breaks off a file download from 400 up, and
    // curl's result would then hide the real cause. A reason noted by Refuse comes next, and
    // curl's result last.
    if (Answer.Status >= 400) {
      Answer.Outcome = HttpOutcome::ProtocolError;
      Answer.Error = fmt::format("HTTP status {}", Answer.Status);
    } else if (Answer.Outcome != HttpOutcome::DataError) {
      if (result != CURLE_OK)
        Answer.Error = curl_easy_strerror(result);  // curl's longer texts may contain the address
      else if (Request.ToFile.empty() || WriteToFile({}, true))
        Answer.Outcome = HttpOutcome::Success;
    }
    Easy.reset();
    std::lock_guard guard(Lock);
    File.reset();
  }
};

// Aborts its call after SilenceLimit seconds without data. The call owns it.
struct HttpCall::SilenceWatch : Entity {
  HttpCall& Call;
  explicit SilenceWatch(HttpCall& call) : Call(call) { Run(call._transfer->Request.SilenceLimit).Detach(); }

  Task<> Run(double limit) {
    double since = Time::Now(Clock::Real);
    for (int64_t moved = 0; !Call.IsDone(); co_await Wait::NextFrame(this)) {
      // Both directions count, so a long upload isn't taken for silence. Any change of the sum
      // restarts the clock.
      if (int64_t now = Call._transfer->Received + Call._transfer->Sent; now != moved) {
        moved = now;
        since = Time::Now(Clock::Real);
      } else if (Time::Now(Clock::Real) - since > limit) {
        Call.Abort(fmt::format("no data for {} s", limit), HttpFault::Silence);
      }
    }
  }
};

struct HttpClient::Network {
  using Transfer = HttpCall::Transfer;
  CURLM* Multi = curl_multi_init();
  std::map<CURL*, std::shared_ptr<Transfer>> Running;  // used only by the network thread
  std::mutex Lock;                                     // guards Started and Closing
  std::vector<std::shared_ptr<Transfer>> Started;
  bool Closing = false;
  // Declared last, so that everything Serve uses exists before the thread starts.
  std::thread Thread{[this] { Serve(); }};

  ~Network() {
    Tell([&] { Closing = true; });
    // The thread has to be through with Multi before it is freed. On its last round it ends all
    // running transfers.
    Thread.join();
    curl_multi_cleanup(Multi);
  }
  void Tell(FunctionRef<void()> change) {
    {
      std::lock_guard guard(Lock);
      change();
    }
    // If the thread isn't waiting yet, its next wait returns at once, so no change is missed.
    curl_multi_wakeup(Multi);
  }

  void Serve() {
    sigset_t brokenPipe;  // blocked, since a server that hangs up could end the program
    sigemptyset(&brokenPipe);
    sigaddset(&brokenPipe, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);
    for (bool closing = false; !closing;) {
      {
        std::lock_guard guard(Lock);
        // Read under the same lock as the list, so requests handed over before closing are still
        // begun, and then ended properly by EndAborted.
        closing = Closing;
        for (auto& transfer : std::exchange(Started, {})) Begin(std::move(transfer));
      }
      EndAborted(closing);
      int count = 0;
      curl_multi_perform(Multi, &count);
      while (auto* message = curl_multi_info_read(Multi, &count)) End(message->easy_handle, message->data.result);
      // When idle it can wait long, as Tell wakes it. With transfers running it looks every 200
      // ms, because LetGo sets its mark without waking the thread.
      if (!closing) curl_multi_poll(Multi, nullptr, 0, Running.empty() ? 60'000 : 200, nullptr);
    }
  }
  void Begin(std::shared_ptr<Transfer> transfer) {
    transfer->Prepare();
    // Fetched first, since the next line moves the pointer away.
    CURL* easy = transfer->Easy.get();
    Running.emplace(easy, std::move(transfer));
    curl_multi_add_handle(Multi, easy);
  }
  void EndAborted(bool all) {
    // Collected first, because End takes entries out of the map being walked, and Finish takes the
    // lock that is held here.
    std::vector<CURL*> aborted;
    for (auto& [easy, transfer] : Running) {
      std::lock_guard guard(transfer->Lock);
      if (all || transfer->Aborted) aborted.push_back(easy);
    }
    for (CURL* easy : aborted) {
      if (all) curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // don't wait for a name server
      End(easy, CURLE_ABORTED_BY_CALLBACK);
    }
  }
  void End(CURL* easy, CURLcode result) {
    auto transfer = std::move(Running.extract(easy).mapped());
    // The handle must leave Multi before Finish frees it.
    curl_multi_remove_handle(Multi, easy);
    transfer->Finish(result);
    MainThreadQueue::Post([transfer = std::move(transfer)] {
      // Call is looked at only here, on the main thread, where LetGo clears it as well, so the
      // call can't vanish between the check and the use.
      if (transfer->Call) transfer->Call->End(std::move(transfer->Answer));
    });
  }
};

HttpClient::HttpClient() = default;
HttpClient::~HttpClient() = default;

std::unique_ptr<HttpCall> HttpClient::Start(HttpRequest request) {
  // Done once, before the first network thread exists.
  [[maybe_unused]] static const auto ready = curl_global_init(CURL_GLOBAL_DEFAULT);
  if (!_network) _network = std::make_unique<Network>();
  std::unique_ptr<HttpCall> call(new HttpCall(std::move(request)));
  _network->Tell([&] { _network->Started.push_back(call->_transfer); });
  if (call->_transfer->Request.SilenceLimit > 0) call->_silenceWatch = std::make_unique<HttpCall::SilenceWatch>(*call);
  return call;
}

HttpCall::HttpCall(HttpRequest request) : _transfer(std::make_shared<Transfer>(std::move(request), this)) {
  ++_running;
}
HttpCall::~HttpCall() {
  // A call that has ended was already taken off the count in End.
  if (!IsDone()) --_running;
  LetGo();
}

bool HttpCall::AnyRuns() { return _running > 0; }

void HttpCall::LetGo() {
  // Once this returns, the file is closed and won't be written again by this transfer.
  std::lock_guard guard(_transfer->Lock);
  _transfer->Aborted = true;
  _transfer->File.reset();
  _transfer->Call = nullptr;
}

void HttpCall::Abort(std::string why, HttpFault fault) {
  if (IsDone()) return;
  // Letting go comes first: the network thread will still post an answer, and with Call cleared it
  // can't end this call a second time.
  LetGo();
  End({.Fault = fault, .Error = std::move(why)});
}

void HttpCall::End(Answer answer) {
  --_running;
  // Stored before the end is announced, so that whoever waits for it finds the answer.
  _answer = std::move(answer);
  _ended.TrySet(_answer.Outcome);
}

int64_t HttpCall::ReceivedBytes() const { return _transfer->Received; }

std::string HttpCall::Header(std::string_view name) const {
  auto* header = Find(_answer.Headers, name);
  return header ? header->Value : "";
}

std::string EscapeUrl(std::string_view text) {
  std::string escaped;
  for (char c : text) {
    // Works byte by byte, so a letter outside ASCII becomes several codes: "a b/é" in UTF-8 gives
    // "a%20b%2F%C3%A9".
    if (std::isalnum(uint8_t(c)) || std::string_view("-._~").contains(c))
      escaped += c;
    else
      escaped += fmt::format("%{:02X}", uint8_t(c));
  }
  return escaped;
}

std::optional<DateTime> ReadHttpDate(const std::string& text) {
  constexpr int64_t Year10000 = 253'402'300'800;
  const int64_t seconds = curl_getdate(text.c_str(), nullptr);
  // curl_getdate returns -1 for a text it can't read, so dates before 1970 are turned away along
  // with it.
  if (seconds < 0 || seconds >= Year10000) return std::nullopt;
  return DateTime::UnixEpoch().AddSeconds(double(seconds));
}
