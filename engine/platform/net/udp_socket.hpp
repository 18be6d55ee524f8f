// Datagrams to one server and back.
#pragma once
#include <string>

#include "engine/core/entity.hpp"
#include "engine/core/task.hpp"
#include "engine/platform/codec.hpp"

// Functions that fail throw std::system_error or std::runtime_error. The destructor closes the socket.
class UdpSocket : public Entity {
 public:
  UdpSocket() = default;
  ~UdpSocket() override;

  Task<> Connect(std::string host, int port);  // over IPv4
  void Send(std::string_view datagram);
  Task<Bytes> Receive();  // checks once a frame whether a datagram has arrived

 private:
  int _socket = -1;
};
