#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "engine/base/Exception.h"
#include "engine/web/Datagram.h"

namespace engine {
namespace {

// A socket on the loopback address, with the port that it was given.
struct Server {
  int Socket = socket(AF_INET, SOCK_DGRAM, 0);
  sockaddr_in Address{};

  Server() {
    Address.sin_family = AF_INET;
    Address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(Address);
    EXPECT_EQ(bind(Socket, reinterpret_cast<sockaddr*>(&Address), size), 0);
    getsockname(Socket, reinterpret_cast<sockaddr*>(&Address), &size);
  }
  ~Server() { close(Socket); }
  uint16_t Port() const { return ntohs(Address.sin_port); }
};

TEST(Datagram, BringsTheServersAnswer) {
  Server server;
  std::future<std::string> answer = Datagram::Ask("127.0.0.1", server.Port(), "how late is it?", 5);

  std::string question(100, '\0');
  sockaddr_in asker{};
  socklen_t size = sizeof(asker);
  ssize_t length =
      recvfrom(server.Socket, question.data(), question.size(), 0, reinterpret_cast<sockaddr*>(&asker), &size);
  EXPECT_EQ(question.substr(0, static_cast<size_t>(length)), "how late is it?");
  sendto(server.Socket, "noon", 4, 0, reinterpret_cast<sockaddr*>(&asker), size);
  EXPECT_EQ(answer.get(), "noon");
}

TEST(Datagram, GivesASilentServerUp) {
  Server server;
  EXPECT_THROW(Datagram::Ask("127.0.0.1", server.Port(), "anybody?", 0.05F).get(), Exception);
  EXPECT_THROW(Datagram::Ask("no host", 123, "anybody?", 1).get(), Exception);
}

}  // namespace
}  // namespace engine
