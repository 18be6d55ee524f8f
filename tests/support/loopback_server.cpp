#include "tests/support/loopback_server.hpp"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <sstream>
#include <stdexcept>

namespace {
int OpenSocket(int type, int& port) {
  int opened = socket(AF_INET, type | SOCK_CLOEXEC, 0);
  sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size = sizeof address;
  auto* any = reinterpret_cast<sockaddr*>(&address);
  if (opened < 0 || bind(opened, any, size) || getsockname(opened, any, &size))
    throw std::runtime_error("no socket on this machine");
  port = ntohs(address.sin_port);
  return opened;
}

void SendAll(int connection, std::string_view bytes) {
  while (!bytes.empty()) {
    ssize_t sent = send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (sent <= 0) return;
    bytes.remove_prefix(size_t(sent));
  }
}

std::optional<LoopbackRequest> ReadRequest(int connection) {
  std::string text;
  std::array<char, 4096> piece;
  auto more = [&] {
    ssize_t size = recv(connection, piece.data(), piece.size(), 0);
    if (size > 0) text.append(piece.data(), size_t(size));
    return size > 0;
  };
  while (text.find("\r\n\r\n") == text.npos)
    if (!more()) return std::nullopt;

  LoopbackRequest request;
  size_t head = text.find("\r\n\r\n") + 4;
  std::istringstream lines(text.substr(0, head));
  lines >> request.Method >> request.Target;
  std::string line;
  std::getline(lines, line);
  while (std::getline(lines, line) && line.size() > 1) {
    std::string name = line.substr(0, line.find(':'));
    std::ranges::transform(name, name.begin(), [](char c) { return char(std::tolower(c)); });
    request.Headers[name] = line.substr(name.size() + 2, line.size() - name.size() - 3);
  }
  size_t length = request.Headers.contains("content-length") ? std::stoul(request.Headers["content-length"]) : 0;
  while (text.size() < head + length)
    if (!more()) return std::nullopt;
  request.Body = text.substr(head, length);
  return request;
}
}  // namespace

LoopbackServer::LoopbackServer(Handler handler)
    : _handler(std::move(handler)), _socket(OpenSocket(SOCK_STREAM, _port)) {
  listen(_socket, 16);
  _listener = std::thread([this] { Listen(); });
}

LoopbackServer::~LoopbackServer() {
  shutdown(_socket, SHUT_RDWR);
  _listener.join();
  for (int connection : _connections) shutdown(connection, SHUT_RDWR);
  for (auto& thread : _threads) thread.join();
  for (int connection : _connections) close(connection);
  close(_socket);
}

std::string LoopbackServer::Url(const std::string& target) const {
  return "http://127.0.0.1:" + std::to_string(_port) + target;
}

std::vector<LoopbackRequest> LoopbackServer::Requests() const {
  std::lock_guard guard(_lock);
  return _requests;
}

void LoopbackServer::Listen() {
  for (int connection; (connection = accept(_socket, nullptr, nullptr)) >= 0;) {
    std::lock_guard guard(_lock);
    _connections.push_back(connection);
    _threads.emplace_back([this, connection] { Serve(connection); });
  }
}

void LoopbackServer::Serve(int connection) {
  auto request = ReadRequest(connection);
  if (!request) return;
  {
    std::lock_guard guard(_lock);
    _requests.push_back(*request);
  }
  LoopbackAnswer answer = _handler(*request);
  std::string body = answer.Body, head;
  if (auto range = request->Headers.find("range");
      range != request->Headers.end() && !answer.IgnoresRange && answer.Status == 200) {
    size_t begin = std::stoul(range->second.substr(6));
    answer.Status = begin < body.size() ? 206 : 416;
    head = "Content-Range: bytes " + std::to_string(begin) + "-" + std::to_string(body.size() - 1) + "/" +
           std::to_string(body.size()) + "\r\n";
    body = body.substr(std::min(begin, body.size()));
  }
  for (auto& header : answer.Headers) head += header + "\r\n";
  SendAll(connection, "HTTP/1.1 " + std::to_string(answer.Status) +
                          " Some Words\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
                          "\r\n" + head + "\r\n");
  SendAll(connection,
          std::string_view(body).substr(0, answer.CutAfter.value_or(answer.StallAfter.value_or(body.size()))));
  if (!answer.StallAfter) shutdown(connection, SHUT_RDWR);
}

LoopbackUdp::LoopbackUdp(Handler handler) : _handler(std::move(handler)), _socket(OpenSocket(SOCK_DGRAM, _port)) {
  _thread = std::thread([this] {
    std::array<char, 2048> datagram;
    while (true) {
      sockaddr_in from{};
      socklen_t size = sizeof from;
      ssize_t length =
          recvfrom(_socket, datagram.data(), datagram.size(), 0, reinterpret_cast<sockaddr*>(&from), &size);
      if (_closing || length < 0) return;
      if (auto answer = _handler({datagram.data(), size_t(length)}))
        sendto(_socket, answer->data(), answer->size(), 0, reinterpret_cast<sockaddr*>(&from), size);
    }
  });
}

LoopbackUdp::~LoopbackUdp() {
  _closing = true;
  sockaddr_in self{.sin_family = AF_INET, .sin_port = htons(uint16_t(_port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  sendto(_socket, "", 0, 0, reinterpret_cast<sockaddr*>(&self), sizeof self);  // wakes the thread
  _thread.join();
  close(_socket);
}
