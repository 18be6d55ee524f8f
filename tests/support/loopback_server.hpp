// An HTTP server and a datagram server inside the test, on this machine only. They answer on threads of their own.
#pragma once
#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

struct LoopbackRequest {
  std::string Method, Target, Body;
  std::map<std::string, std::string> Headers;  // names in lower case
};

struct LoopbackAnswer {
  int Status = 200;
  std::string Body;
  std::vector<std::string> Headers;       // such as "Retry-After: 30"
  bool IgnoresRange = false;              // by default a range request gets the body from the range's first byte on
  std::optional<size_t> CutAfter = {};    // this many bytes of the body, then the connection breaks
  std::optional<size_t> StallAfter = {};  // this many bytes, then nothing more comes
};

class LoopbackServer {
 public:
  // By default the server answers each request with the request's body.
  using Handler = std::function<LoopbackAnswer(const LoopbackRequest&)>;
  explicit LoopbackServer(Handler handler = [](auto& request) { return LoopbackAnswer{.Body = request.Body}; });
  ~LoopbackServer();

  std::string Url(const std::string& target = "/") const;
  std::vector<LoopbackRequest> Requests() const;  // all that have come since the start

 private:
  void Listen();
  void Serve(int connection);

  Handler _handler;
  int _port = 0, _socket;    // in this order: opening the socket sets the port
  mutable std::mutex _lock;  // guards the next three members
  std::vector<LoopbackRequest> _requests;
  std::vector<int> _connections;
  std::vector<std::thread> _threads;
  std::thread _listener;
};

class LoopbackUdp {
 public:
  // Returns nullopt to send no answer.
  using Handler = std::function<std::optional<std::string>(const std::string& datagram)>;
  explicit LoopbackUdp(Handler handler);
  ~LoopbackUdp();
  int Port() const { return _port; }

 private:
  Handler _handler;
  int _port = 0, _socket;  // in this order: opening the socket sets the port
  std::atomic<bool> _closing = false;
  std::thread _thread;
};
