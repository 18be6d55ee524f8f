// Datagrams to one server and back.
#pragma once
#include <string>

#include "engine/core/entity.hpp"
#include "engine/core/task.hpp"
#include "engine/platform/codec.hpp"

// All of it fails with std::system_error or std::runtime_error. The socket closes when this goes.
class UdpSocket : public Entity {
 public:
  UdpSocket() = default;
  ~UdpSocket() override;

  Task<> Connect(std::string host, int port);  // over IPv4
  void Send(std::string_view datagram);
  Task<Bytes> Receive();  // looks once a frame whether one has come

 private:
  int _socket = -1;
};
