/*
 * Sends a question as one UDP datagram and hands out the first answer as a future. Ask gives the
 * look-up, the sending and the waiting to a thread, and what Exchange throws there comes out of
 * the future. When a script is set it answers instead, in the caller's thread and without a
 * socket.
 */
#include "engine/web/Datagram.h"

#include <netdb.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <thread>

#include "engine/base/Exception.h"
#include "engine/base/Format.h"

namespace engine {
namespace {

std::function<std::future<std::string>(const std::string&)>& Scripted() {
  static std::function<std::future<std::string>(const std::string&)> answer;
  return answer;
}

struct Socket {
  int Number = -1;
  ~Socket() {
    if (Number >= 0) close(Number);
  }
};

[[noreturn]] void Fail(std::string_view what, const std::string& host) {
  // Reads errno, so it has to be called right after the call that failed.
  throw Exception(Format("{0} '{1}': {2}", what, host, std::strerror(errno)));
}

std::string Exchange(const std::string& host, uint16_t port, const std::string& question, float timeout) {
  addrinfo wanted{};
  wanted.ai_socktype = SOCK_DGRAM;
  addrinfo* found = nullptr;
  if (int error = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found); error != 0)
    throw Exception(Format("No address for '{0}': {1}", host, gai_strerror(error)));
  std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> address(found, &freeaddrinfo);

  // Connected, so that datagrams of others are dropped.
  Socket socket{::socket(address->ai_family, SOCK_DGRAM | SOCK_CLOEXEC, 0)};
  if (socket.Number < 0 || connect(socket.Number, address->ai_addr, address->ai_addrlen) != 0)
    Fail("Can't reach", host);
  // 2.5 seconds become 2500000 microseconds, split into 2 seconds and 500000 microseconds. The
  // limit holds for the receiving, not for the look-up, and a limit of zero would wait without
  // end.
  auto microseconds = static_cast<int64_t>(timeout * 1e6F);
  timeval limit{microseconds / 1'000'000, microseconds % 1'000'000};
  setsockopt(socket.Number, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof(limit));
  if (send(socket.Number, question.data(), question.size(), 0) < 0) Fail("Can't send to", host);
  // The length of a datagram fits into 16 bits, so none is cut short here.
  std::string answer(65536, '\0');
  ssize_t size = recv(socket.Number, answer.data(), answer.size(), 0);
  if (size < 0) Fail("No answer from", host);
  answer.resize(static_cast<size_t>(size));
  return answer;
}

}  // namespace

std::future<std::string> Datagram::Ask(std::string host, uint16_t port, std::string question, float timeout) {
  if (Scripted()) return Scripted()(question);
  std::packaged_task<std::string()> task([host = std::move(host), port, question = std::move(question), timeout] {
    return Exchange(host, port, question, timeout);
  });
  // Taken before the task moves into the thread. Unlike a future of std::async, this one doesn't
  // wait when it is dropped.
  std::future<std::string> answer = task.get_future();
  std::thread(std::move(task)).detach();  // a look-up can't be broken off; it holds nothing of the game
  return answer;
}

void Datagram::Script(std::function<std::future<std::string>(const std::string&)> answer) {
  Scripted() = std::move(answer);
}

}  // namespace engine
