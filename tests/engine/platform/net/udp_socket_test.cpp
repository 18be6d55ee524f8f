#include "engine/platform/net/udp_socket.hpp"

#include "engine/core/task_groups.hpp"
#include "tests/support/await.hpp"
#include "tests/support/loopback_server.hpp"

TEST(UdpSocket, AsksAndIsAnswered) {
  LoopbackUdp server(
      [](auto& datagram) { return datagram == "silence" ? std::nullopt : std::optional("re " + datagram); });
  UdpSocket socket;
  Await(socket.Connect("localhost", server.Port()));
  for (std::string text : {"one", "", "three"}) {
    socket.Send(text);
    EXPECT_EQ(Await(socket.Receive()), "re " + text);
  }
  socket.Send("silence");
  auto answer = socket.Receive();
  EXPECT_FALSE(Await(AnsweredWithin(answer, 0.01)));
  socket.Send("late");
  EXPECT_EQ(Await(answer), "re late");
}

TEST(UdpSocket, FailsWhenNobodyIsThere) {
  UdpSocket socket;
  EXPECT_THROW(Await(socket.Connect("no such host.invalid", 123)), std::runtime_error);
  EXPECT_THROW(socket.Send("text"), std::system_error);
  Await(socket.Connect("127.0.0.1", 1));
  socket.Send("text");
  EXPECT_THROW(Await(socket.Receive()), std::system_error);
}
