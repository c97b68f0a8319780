#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Base.h"

namespace engine {

ENUM(HttpVerb, Get, Post, Put, Head)

// Header lines in their order, found without regard to letter case.
class HttpHeaders {
 public:
  using Line = std::pair<std::string, std::string>;

  // Replaces the one of that name. False for a name or value that a header can't carry; nothing changes then.
  bool Set(std::string_view name, std::string_view value);
  std::string_view Get(std::string_view name) const;  // empty when absent
  bool Has(std::string_view name) const;
  const std::vector<Line>& Lines() const { return _lines; }

 private:
  std::vector<Line> _lines;
};

struct HttpRequest {
  HttpVerb Verb = HttpVerb::Get;
  std::string Url = {};  // http or https
  HttpHeaders Headers = {};
  std::string Body = {};
  float Timeout = 0;                // whole seconds for everything, a fraction of one counts as 1; 0: none
  float IdleTimeout = 0;            // the same, for a time in which nothing arrives
  std::filesystem::path File = {};  // takes the answer's body; empty: memory does
  uint64_t MostBytes = 0;           // a longer body is refused; 0: any into a file, 256 MB into memory
  bool MustArrive = false;          // the program's end waits for it, two seconds at most
  std::string PublicKey = {};  // the only one accepted of the server, whoever vouches for it: DER as hexadecimal digits
};

struct HttpResponse {
  int64_t Status = 0;  // 0 when no server answered
  HttpHeaders Headers = {};
  std::string Body = {};
  uint64_t ByteCount = 0;         // of the body, wherever it went
  bool ConnectionFailed = false;  // no server, time-out, refused certificate, aborted, file not writable
  std::string Error = {};         // why, or the status line from 400 on
};

// A request on its way.
class HttpTransfer {
 public:
  virtual ~HttpTransfer() = default;
  virtual bool IsDone() const = 0;                   // and its result was told
  virtual const HttpResponse& Response() const = 0;  // as far as it has come
  virtual float Progress() const = 0;                // 0…1 of the body; 0 while its length is unknown
  virtual void Abort() = 0;                          // told as a failed connection; its file is removed
};

// Requests run beside the frames, which never wait for them, and go on while the game is paused. Main thread only.
namespace Web {

// The result is told once, on the main thread, in a later frame. Nobody needs to keep the transfer.
std::shared_ptr<HttpTransfer> Send(HttpRequest request, std::function<void(const HttpResponse&)> whenDone = {});

// For tests: answers every request in place of the network; null brings the network back.
void Script(std::function<HttpResponse(const HttpRequest&)> answer);

// A part of an address: "1 + 1" is "1%20%2B%201" in it. A plain "+" is read as a blank.
std::string Escape(std::string_view part);
std::string Unescape(std::string part);

}  // namespace Web

void StartWeb();
void StopWeb();  // drops what runs, untold

}  // namespace engine
