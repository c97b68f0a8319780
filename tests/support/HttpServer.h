#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <thread>

#include "engine/web/Web.h"
#include "tests/support/StepUntil.h"

struct ServedRequest {
  std::string Method, Path;
  engine::HttpHeaders Headers;
  std::string Body;
};

struct ServedAnswer {
  int Status = 200;
  engine::HttpHeaders Headers = {};
  std::string Body = {};
  size_t Withheld = 0;                 // so many last bytes of the body never come: the client has to give up
  std::function<void()> HalfWay = {};  // called in the server's thread before it sends the body's second half
};

// A real server on the loopback address, in a thread of its own; one connection after the other. `answer` runs in that
// thread.
class HttpServer {
 public:
  explicit HttpServer(std::function<ServedAnswer(const ServedRequest&)> answer, bool isSecure = false);
  ~HttpServer();
  HttpServer(const HttpServer&) = delete;
  HttpServer& operator=(const HttpServer&) = delete;

  std::string Url(std::string_view path) const;  // "http://127.0.0.1:PORT" and the path
  const std::string& PublicKey() const;          // of a secure one, as a request expects it

 private:
  struct Identity;

  void Run();
  void Serve(int connection);

  std::function<ServedAnswer(const ServedRequest&)> _answer;
  std::unique_ptr<Identity> _identity;
  int _socket = -1, _port = 0;
  std::atomic<int> _connection = -1;
  std::atomic<bool> _ends = false;
  std::thread _thread;
};
