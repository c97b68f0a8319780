/*
 * Carries HTTP requests with one libcurl multi handle, which is moved on in every frame and while
 * the program is paused. Send makes a Transfer and starts it, or lets the script answer at once.
 * The callbacks of curl fill the response, and Carry finishes the transfer when curl reports its
 * end. The caller is told later, by Update, and not in the frame of the request. StartWeb has to
 * come before the first request that goes out.
 */
#include "engine/web/Web.h"

#include <curl/curl.h>
#include <openssl/evp.h>
#include <openssl/x509.h>

#include <cerrno>
#include <charconv>
#include <chrono>
#include <csignal>
#include <cstdio>

#include "engine/files/Files.h"
#include "engine/frames/Application.h"
#include "engine/frames/Frames.h"

namespace engine {

// Names are compared without regard to case and kept once: setting "accept" after "Accept"
// replaces the value and keeps the first spelling. False means that nothing was changed.
bool HttpHeaders::Set(std::string_view name, std::string_view value) {
  constexpr std::string_view marks = "!#$%&'*+-.^_`|~";
  auto fitsName = [&](char c) { return std::isalnum(static_cast<unsigned char>(c)) || marks.find(c) != marks.npos; };
  // A line break in a value would begin another header line, and a zero byte would end the text
  // that curl reads.
  auto breaksLine = [](char c) { return c == '\r' || c == '\n' || c == '\0'; };
  if (name.empty() || !std::ranges::all_of(name, fitsName) || std::ranges::any_of(value, breaksLine)) return false;
  for (Line& line : _lines)
    if (EqualsIgnoringCase(line.first, name)) {
      line.second = value;
      return true;
    }
  _lines.emplace_back(name, value);
  return true;
}

// Empty for a missing header and for one without a value; Has tells them apart. The view points
// into the stored line, so it must not outlive a change of the headers.
std::string_view HttpHeaders::Get(std::string_view name) const {
  for (const Line& line : _lines)
    if (EqualsIgnoringCase(line.first, name)) return line.second;
  return {};
}

bool HttpHeaders::Has(std::string_view name) const {
  return std::ranges::any_of(_lines, [&](const Line& line) { return EqualsIgnoringCase(line.first, name); });
}

namespace {

constexpr uint64_t MostInMemory = 256 << 20;  // a server must not fill the machine's memory
constexpr size_t MostHeaderBytes = 64 << 10;  // of one answer
constexpr const char* TooLong = "The answer is too long";

template <auto Free>
struct FreeWith {
  template <class T>
  void operator()(T* value) const {
    Free(value);
  }
};

// Curl takes 0 as no limit, so a short time must not round down to it: 0.2 becomes 1, 2.9 becomes
// 2, and 0 or less stays without a limit.
long WholeSeconds(float seconds) { return seconds > 0 ? std::max(1L, static_cast<long>(seconds)) : 0; }

// The hash of a key as the transfers compare it; empty when the digits are no key.
std::string Pin(std::string_view hexDigits) {
  std::vector<unsigned char> key(hexDigits.size() / 2);
  // Two digits make a byte: "1f" gives 31. In "1g" the parser stops after one digit, and the whole
  // key is refused.
  for (size_t i = 0; i < key.size(); ++i)
    if (std::from_chars(&hexDigits[2 * i], &hexDigits[2 * i] + 2, key[i], 16).ptr != &hexDigits[2 * i] + 2) return {};

  // The parser moves this pointer forward, so it gets a copy and not the start of the key.
  const unsigned char* from = key.data();
  std::unique_ptr<EVP_PKEY, FreeWith<EVP_PKEY_free>> parsed(
      d2i_PublicKey(EVP_PKEY_RSA, nullptr, &from, static_cast<long>(key.size())));
  unsigned char* named = nullptr;  // the key with its kind, of which servers give the hash
  int size = parsed ? i2d_PUBKEY(parsed.get(), &named) : 0;
  if (size <= 0) return {};
  unsigned char hash[32];
  EVP_Digest(named, static_cast<size_t>(size), hash, nullptr, EVP_sha256(), nullptr);
  OPENSSL_free(named);
  // 32 bytes make 11 groups of 4 letters in Base64, which is 44, and one more byte for the closing
  // zero.
  unsigned char text[45];
  EVP_EncodeBlock(text, hash, sizeof(hash));
  return "sha256//" + std::string(reinterpret_cast<char*>(text));
}

// One request from Start or Answer to Tell. Finished means that the response is complete and curl
// has let go; done means that the caller has been told. Curl holds the bare address of this
// object, so the handle has to leave it in Close before the object goes, which the destructor sees
// to through Abort.
class Transfer final : public HttpTransfer {
 public:
  Transfer(HttpRequest request, std::function<void(const HttpResponse&)> whenDone)
      : _request(std::move(request)), _whenDone(std::move(whenDone)) {}
  ~Transfer() override { Abort(); }

  bool IsDone() const override { return _isDone; }
  const HttpResponse& Response() const override { return _response; }
  float Progress() const override {
    if (_isDone) return 1;
    // Stays 0 while the length is unknown; 250 of 1000 bytes give 0.25.
    return _length > 0 ? std::min(1.0f, static_cast<float>(_response.ByteCount) / static_cast<float>(_length)) : 0;
  }
  void Abort() override {
    // A response that is already complete stays as it is. An aborted transfer is still reported by
    // Update, with this error.
    if (!_isFinished) Fail("Aborted");
  }

  void Start(CURLM* all);
  void Answer(const std::function<HttpResponse(const HttpRequest&)>& script);
  void CheckIdle();
  void Finish(CURLcode code);
  bool IsAwaited() const { return _request.MustArrive && !_isFinished; }
  // A request made in frame 7 is told in frame 8 at the earliest, even if it failed at once, so
  // the callback never runs inside Send.
  bool CanBeTold() const { return _isFinished && Clock::FrameNumber() > _frame; }
  void Tell() {
    _isDone = true;
    // Taken out before the call, so it can't run twice and what it captured is released
    // afterwards.
    if (_whenDone) Guarded([this] { std::exchange(_whenDone, nullptr)(_response); });
  }

 private:
  void Close();
  void Fail(std::string error);
  bool IsTooLong(uint64_t byteCount) const {
    // The request's own limit comes first. Without one a file may grow freely, while a body in
    // memory ends at 256 MiB.
    return byteCount > (_request.MostBytes > 0 ? _request.MostBytes : _file ? UINT64_MAX : MostInMemory);
  }
  bool TakeHeader(std::string_view line);
  bool TakeBody(std::string_view part);

  HttpRequest _request;
  std::function<void(const HttpResponse&)> _whenDone;
  HttpResponse _response;
  uint64_t _length = 0, _lastCount = 0;
  size_t _headerBytes = 0;
  curl_off_t _lastTime = 0;
  uint64_t _frame = Clock::FrameNumber();
  bool _isFinished = false, _isDone = false;
  std::string _statusLine;
  CURLM* _all = nullptr;
  std::unique_ptr<CURL, FreeWith<curl_easy_cleanup>> _handle;
  std::unique_ptr<curl_slist, FreeWith<curl_slist_free_all>> _headers;
  std::unique_ptr<std::FILE, FreeWith<std::fclose>> _file;
};

void Transfer::Start(CURLM* all) {
  if (!_request.File.empty()) {
    // Opened before anything is sent, so a path that can't be written fails without a request. A
    // file that is already there is emptied.
    _file.reset(std::fopen(_request.File.c_str(), "wb"));
    if (!_file) return Fail(FileException("Can't write", _request.File, errno).Message());
  }
  _all = all;
  _handle.reset(curl_easy_init());
  auto set = [handle = _handle.get()](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };

  set(CURLOPT_PRIVATE, this);
  set(CURLOPT_URL, _request.Url.c_str());
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_REDIR_PROTOCOLS_STR, _request.PublicKey.empty() ? "http,https" : "https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, 30L);  // two pages may lead to each other
  set(CURLOPT_NOSIGNAL, 1L);
  set(CURLOPT_BUFFERSIZE, 256L << 10);  // one frame takes ten of them at most
  set(CURLOPT_TIMEOUT, WholeSeconds(_request.Timeout));

  if (_request.Verb == HttpVerb::Head) set(CURLOPT_NOBODY, 1L);
  // Curl doesn't copy the body, so _request must stay unchanged until the handle is gone. The size
  // is given because the body may contain zero bytes.
  if (_request.Verb == HttpVerb::Post || _request.Verb == HttpVerb::Put) {
    set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_request.Body.size()));
    set(CURLOPT_POSTFIELDS, _request.Body.data());
  }
  // The body goes out the way of a post, and only the verb is replaced.
  if (_request.Verb == HttpVerb::Put) set(CURLOPT_CUSTOMREQUEST, "PUT");

  auto addHeader = [this](const std::string& line) {
    // The append usually gives back the same head. Without the release, reset would free the list
    // it has just been given.
    _headers.reset(curl_slist_append(_headers.release(), line.c_str()));
  };
  addHeader("Expect:");  // sends the body without asking first
  // Curl works out the length from the body itself. To curl "Name;" means a header with an empty
  // value, whereas "Name:" would leave the header out.
  for (const auto& [name, value] : _request.Headers.Lines())
    if (!EqualsIgnoringCase(name, "Content-Length")) addHeader(value.empty() ? name + ";" : name + ": " + value);
  set(CURLOPT_HTTPHEADER, _headers.get());

  if (!_request.PublicKey.empty()) {
    std::string pin = Pin(_request.PublicKey);
    // Has to end the request here, before the usual checks of the certificate are switched off for
    // the pinned key.
    if (pin.empty()) return Fail("The server's expected public key can't be read");
    // Whoever can show this key is the server, so nobody else needs to vouch for it.
    set(CURLOPT_PINNEDPUBLICKEY, pin.c_str());
    set(CURLOPT_SSL_VERIFYPEER, 0L);
    set(CURLOPT_SSL_VERIFYHOST, 0L);
  }

  using Take = size_t (*)(char*, size_t, size_t, void*);
  set(CURLOPT_HEADERDATA, this);
  set(CURLOPT_HEADERFUNCTION, Take([](char* data, size_t, size_t size, void* self) {
        // Any count other than the size makes curl break the transfer off.
        return static_cast<Transfer*>(self)->TakeHeader({data, size}) ? size : 0;
      }));
  set(CURLOPT_WRITEDATA, this);
  set(CURLOPT_WRITEFUNCTION, Take([](char* data, size_t, size_t size, void* self) {
        return static_cast<Transfer*>(self)->TakeBody({data, size}) ? size : 0;
      }));
  // Comes last, when every option is set. The transfer begins to move with the next Carry.
  curl_multi_add_handle(_all, _handle.get());
}

void Transfer::Answer(const std::function<HttpResponse(const HttpRequest&)>& script) {
  HttpResponse response = script(_request);
  // Counted before the body may go into the file, since the response then keeps an empty body, as
  // after a real download.
  response.ByteCount = response.Body.size();
  if (IsTooLong(response.ByteCount)) return Fail(TooLong);
  if (!_request.File.empty() && !response.ConnectionFailed)
    Files::Write(_request.File, std::exchange(response.Body, {}));
  _response = std::move(response);
  Close();
}

// Curl hands over one whole line at a time, the status line and the closing empty one included.
// Headers that Set refuses are dropped but still count towards the limit.
bool Transfer::TakeHeader(std::string_view line) {
  size_t colon = line.find(':');
  if (line.starts_with("HTTP/")) {  // another answer, after a redirect
    _response.Headers = {};
    _headerBytes = 0;
    _statusLine = Trim(line);
  } else if (colon != std::string_view::npos) {
    _response.Headers.Set(line.substr(0, colon), Trim(line.substr(colon + 1)));
  }
  _headerBytes += line.size();
  return _headerBytes <= MostHeaderBytes;
}

bool Transfer::TakeBody(std::string_view part) {
  // The length is known by the first part of the body. Curl gives -1 when the server didn't tell
  // it, which becomes 0.
  if (_response.ByteCount == 0) {
    curl_off_t length = 0;
    curl_easy_getinfo(_handle.get(), CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    _length = static_cast<uint64_t>(std::max<curl_off_t>(0, length));
  }
  _response.ByteCount += part.size();
  // Checked before storing, so the part that goes too far is not kept. The count stays above the
  // limit, by which Finish knows the reason.
  if (IsTooLong(_response.ByteCount)) return false;
  if (_file) return std::fwrite(part.data(), 1, part.size(), _file.get()) == part.size();
  _response.Body += part;
  return true;
}

void Transfer::CheckIdle() {
  if (_isFinished || _request.IdleTimeout <= 0) return;
  curl_off_t now = 0;  // microseconds of real time, which a stepped clock doesn't know
  curl_easy_getinfo(_handle.get(), CURLINFO_TOTAL_TIME_T, &now);
  // With a limit of 5 seconds and the last change seen at 3000000, it fails once the time is past
  // 8000000. Only bytes of the body count, so a slow connection or a long wait for the headers
  // uses up the limit too.
  if (std::exchange(_lastCount, _response.ByteCount) != _response.ByteCount) _lastTime = now;
  if (now - _lastTime > WholeSeconds(_request.IdleTimeout) * 1'000'000) Fail("Nothing arrived for too long");
}

void Transfer::Finish(CURLcode code) {
  // Comes before the code, because curl reports a part refused by the callbacks only as a failed
  // write.
  if (IsTooLong(_response.ByteCount) || _headerBytes > MostHeaderBytes) return Fail(TooLong);
  if (code != CURLE_OK) return Fail(curl_easy_strerror(code));
  // Brings out write errors that closing the file through its pointer would swallow.
  if (_file && std::fflush(_file.get()) != 0) return Fail(curl_easy_strerror(CURLE_WRITE_ERROR));
  _file.reset();
  curl_easy_getinfo(_handle.get(), CURLINFO_RESPONSE_CODE, &_response.Status);
  // An answer such as "HTTP/1.1 404 Not Found" is no failed connection: status, headers and body
  // stay, and the status line becomes the error.
  if (_response.Status >= 400) _response.Error = _statusLine;
  Close();
}

void Transfer::Fail(std::string error) {
  if (_file) {
    // Closed first, then removed, so that no half-written file is left behind.
    _file.reset();
    std::remove(_request.File.c_str());
  }
  // Replaces the whole response, so what had arrived by then is not handed out.
  _response = {.ConnectionFailed = true, .Error = std::move(error)};
  Close();
}

void Transfer::Close() {
  // Curl wants a handle taken out of the multi handle before it is freed.
  if (_handle) curl_multi_remove_handle(_all, _handle.get());
  _handle.reset();
  _isFinished = true;
}

struct State {
  CURLM* All = nullptr;
  std::vector<std::shared_ptr<Transfer>> Running;
  std::function<HttpResponse(const HttpRequest&)> Script;
};

State& Now() {
  static State state;
  return state;
}

void Carry() {
  int count = 0;
  curl_multi_perform(Now().All, &count);
  while (CURLMsg* message = curl_multi_info_read(Now().All, &count)) {
    Transfer* transfer = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    // The result is passed by value, because the message is no longer valid once Finish has
    // removed the handle.
    transfer->Finish(message->data.result);
  }
  // After the messages, so that a transfer that has just ended isn't taken for an idle one.
  for (const auto& each : Now().Running) each->CheckIdle();
}

void Update() {
  Carry();
  // The finished ones leave the list before anyone is told, since a callback may call Send, which
  // adds to that list. The order of asking is kept.
  auto firstDone = std::ranges::stable_partition(Now().Running, [](const auto& each) { return !each->CanBeTold(); });
  std::vector<std::shared_ptr<Transfer>> done(firstDone.begin(), firstDone.end());
  Now().Running.erase(firstDone.begin(), firstDone.end());
  for (const auto& each : done) each->Tell();
}

void WaitForReports() {
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(2);
  while (std::ranges::any_of(Now().Running, [](const auto& each) { return each->IsAwaited(); }) &&
         std::chrono::steady_clock::now() < end) {
    Carry();
    // Sleeps up to 50 milliseconds, or less when something arrives.
    curl_multi_poll(Now().All, nullptr, 0, 50, nullptr);
  }
}

}  // namespace

namespace Web {

std::shared_ptr<HttpTransfer> Send(HttpRequest request, std::function<void(const HttpResponse&)> whenDone) {
  auto transfer = std::make_shared<Transfer>(std::move(request), std::move(whenDone));
  // The list holds the transfer until it is told, so the caller may drop what Send returns.
  Now().Running.push_back(transfer);
  if (Now().Script)
    transfer->Answer(Now().Script);
  else
    transfer->Start(Now().All);
  return transfer;
}

void Script(std::function<HttpResponse(const HttpRequest&)> answer) { Now().Script = std::move(answer); }

// Meant for one part of an address: "a b/c" becomes "a%20b%2Fc", so a whole address would lose its
// slashes.
std::string Escape(std::string_view part) {
  if (part.empty()) return {};  // the library would look for its end
  std::unique_ptr<char, FreeWith<curl_free>> text(
      curl_easy_escape(nullptr, part.data(), static_cast<int>(part.size())));
  return text ? std::string(text.get()) : std::string();
}

std::string Unescape(std::string part) {
  // Before the decoding, so that an escaped plus survives: "a+b%2Bc" becomes "a b+c".
  std::ranges::replace(part, '+', ' ');
  int size = 0;
  std::unique_ptr<char, FreeWith<curl_free>> text(
      curl_easy_unescape(nullptr, part.data(), static_cast<int>(part.size()), &size));
  // Built with the size, since "%00" puts a zero byte into the text.
  return text ? std::string(text.get(), static_cast<size_t>(size)) : std::string();
}

}  // namespace Web

void StartWeb() {
  std::signal(SIGPIPE, SIG_IGN);  // a server that hangs up must not end the program
  curl_global_init(CURL_GLOBAL_DEFAULT);
  Now().All = curl_multi_init();
  Frames::Each().Routines.Add(&Update);
  // Only carries while paused: data keeps flowing, but callbacks wait for the next Update.
  Application::WhilePaused().Add(&Carry);
}

void StopWeb() {
  Frames::Each().Routines.Remove(&Update);
  Application::WhilePaused().Remove(&Carry);
  // No callback is told any more from here on; this only gives requests that must arrive up to two
  // seconds to get out.
  WaitForReports();
  // Others may still hold a transfer, so each handle has to be taken out here, before the multi
  // handle is cleaned up.
  for (const auto& each : Now().Running) each->Abort();
  Now().Running.clear();
  curl_multi_cleanup(std::exchange(Now().All, nullptr));
}

}  // namespace engine
