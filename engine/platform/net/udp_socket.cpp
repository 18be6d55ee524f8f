/*
 * Looks up a host name on a thread of its own and then exchanges datagrams with that one address
 * through a connected, non-blocking socket. Connect has to finish before Send or Receive, because
 * it makes the socket that both use. Receive never blocks the frame: while nothing has arrived, it
 * tries again in the next one.
 */
#include "engine/platform/net/udp_socket.hpp"

#include <netdb.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>
#include <thread>

#include "engine/core/completion_source.hpp"
#include "engine/core/wait.hpp"

namespace {
[[noreturn]] void Fail(const char* what) { throw std::system_error(errno, std::generic_category(), what); }

// Runs on a thread of its own, since a name server that doesn't answer blocks it for long, and it can't be cancelled.
Task<sockaddr_in> Resolve(const Entity* owner, const std::string& host) {
  CompletionSource<sockaddr_in> found(owner);
  auto task = found.Task();
  // The detached thread may outlive the caller, so it owns the completion source and a copy of the
  // host name.
  std::thread([found = std::move(found), host] {
    addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_DGRAM}, *all = nullptr;
    if (int error = getaddrinfo(host.c_str(), nullptr, &wanted, &all)) {
      found.TryFail(std::make_exception_ptr(std::runtime_error(host + ": " + gai_strerror(error))));
      return;
    }
    // The cast holds because only AF_INET was asked for. No port was asked for, so Connect fills
    // it in.
    found.TrySet(*reinterpret_cast<sockaddr_in*>(all->ai_addr));
    freeaddrinfo(all);
  }).detach();
  return task;
}
}  // namespace

UdpSocket::~UdpSocket() {
  if (_socket >= 0) ::close(_socket);
}

Task<> UdpSocket::Connect(std::string host, int port) {
  sockaddr_in address = co_await Resolve(this, host);
  address.sin_port = htons(uint16_t(port));
  if (_socket < 0) _socket = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
  if (_socket < 0 || ::connect(_socket, reinterpret_cast<sockaddr*>(&address), sizeof address))
    Fail("can't connect to the server");
}

void UdpSocket::Send(std::string_view datagram) {
  if (::send(_socket, datagram.data(), datagram.size(), 0) < 0) Fail("can't send");
}

Task<Bytes> UdpSocket::Receive() {
  for (;; co_await Wait::NextFrame(this)) {
    // MSG_PEEK leaves the datagram in the queue and MSG_TRUNC returns its full length, so the
    // buffer below fits exactly. An empty datagram gives 0 and is still taken by the second recv.
    ssize_t size = ::recv(_socket, nullptr, 0, MSG_PEEK | MSG_TRUNC);
    if (size < 0 && (errno == EAGAIN || errno == EINTR)) continue;
    Bytes datagram(size_t(std::max<ssize_t>(size, 0)), '\0');
    if (size < 0 || ::recv(_socket, datagram.data(), datagram.size(), 0) < 0) Fail("can't receive");
    co_return datagram;
  }
}
