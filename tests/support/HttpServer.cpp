#include "tests/support/HttpServer.h"

#include <arpa/inet.h>
#include <openssl/evp.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <sys/socket.h>
#include <unistd.h>

// A key and a certificate that only it vouches for.
struct HttpServer::Identity {
  SSL_CTX* Context = SSL_CTX_new(TLS_server_method());
  std::string PublicKey;

  Identity() {
    EVP_PKEY* key = EVP_RSA_gen(2048);
    X509* certificate = X509_new();
    X509_set_version(certificate, 2);
    X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_sign(certificate, key, EVP_sha256());
    SSL_CTX_use_certificate(Context, certificate);
    SSL_CTX_use_PrivateKey(Context, key);

    unsigned char* bytes = nullptr;
    int size = i2d_PublicKey(key, &bytes);
    for (int i = 0; i < size; ++i) {
      char digits[3];
      std::snprintf(digits, sizeof(digits), "%02X", bytes[i]);
      PublicKey += digits;
    }
    OPENSSL_free(bytes);
    X509_free(certificate);
    EVP_PKEY_free(key);
  }
  ~Identity() { SSL_CTX_free(Context); }
};

namespace {

// One connection, plain or secure.
class Stream {
 public:
  Stream(int connection, SSL_CTX* context) : _connection(connection) {
    if (!context) return;
    _secure = SSL_new(context);
    SSL_set_fd(_secure, connection);
    _isOpen = SSL_accept(_secure) == 1;
  }
  ~Stream() {
    if (_secure) SSL_free(_secure);
  }

  bool ReadInto(std::string& text) {
    char part[4096];
    ssize_t size = !_isOpen  ? 0
                   : _secure ? SSL_read(_secure, part, sizeof(part))
                             : recv(_connection, part, sizeof(part), 0);
    if (size > 0) text.append(part, static_cast<size_t>(size));
    return size > 0;
  }
  void Write(std::string_view text) {
    while (!text.empty()) {
      ssize_t size = _secure ? SSL_write(_secure, text.data(), static_cast<int>(text.size()))
                             : send(_connection, text.data(), text.size(), MSG_NOSIGNAL);
      if (size <= 0) return;
      text.remove_prefix(static_cast<size_t>(size));
    }
  }

 private:
  int _connection;
  SSL* _secure = nullptr;
  bool _isOpen = true;
};

bool ReadRequest(Stream& stream, ServedRequest& request) {
  std::string text;
  size_t end = 0;
  while ((end = text.find("\r\n\r\n")) == std::string::npos)
    if (!stream.ReadInto(text)) return false;
  std::vector<std::string_view> lines = engine::Split(std::string_view(text).substr(0, end), '\n');
  std::vector<std::string_view> first = engine::Split(lines[0], ' ');
  request.Method = first.at(0);
  request.Path = first.at(1);
  for (size_t i = 1; i < lines.size(); ++i) {
    size_t colon = lines[i].find(':');
    request.Headers.Set(lines[i].substr(0, colon), engine::Trim(lines[i].substr(colon + 1)));
  }
  uint64_t length = 0;
  engine::Parse(request.Headers.Get("Content-Length"), length);
  request.Body = text.substr(end + 4);
  while (request.Body.size() < length)
    if (!stream.ReadInto(request.Body)) return false;
  return true;
}

}  // namespace

HttpServer::HttpServer(std::function<ServedAnswer(const ServedRequest&)> answer, bool isSecure)
    : _answer(std::move(answer)), _identity(isSecure ? std::make_unique<Identity>() : nullptr) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof(address);
  auto* general = reinterpret_cast<sockaddr*>(&address);
  _socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  if (bind(_socket, general, size) != 0 || listen(_socket, 16) != 0 || getsockname(_socket, general, &size) != 0)
    throw std::runtime_error("No port for the test's server");
  _port = ntohs(address.sin_port);
  _thread = std::thread(&HttpServer::Run, this);
}

HttpServer::~HttpServer() {
  _ends = true;
  shutdown(_socket, SHUT_RDWR);
  if (int connection = _connection; connection >= 0) shutdown(connection, SHUT_RDWR);
  _thread.join();
  close(_socket);
}

std::string HttpServer::Url(std::string_view path) const {
  return engine::Format("{0}://127.0.0.1:{1}{2}", _identity ? "https" : "http", _port, path);
}

const std::string& HttpServer::PublicKey() const { return _identity->PublicKey; }

void HttpServer::Run() {
  while (!_ends) {
    int connection = accept(_socket, nullptr, nullptr);
    if (connection < 0) continue;
    _connection = connection;
    if (!_ends) Serve(connection);
    _connection = -1;
    close(connection);
  }
}

void HttpServer::Serve(int connection) {
  Stream stream(connection, _identity ? _identity->Context : nullptr);
  ServedRequest request;
  if (!ReadRequest(stream, request)) return;
  ServedAnswer answer = _answer(request);
  std::string head = engine::Format("HTTP/1.1 {0} Text\r\nConnection: close\r\nContent-Length: {1}\r\n", answer.Status,
                                    static_cast<uint64_t>(answer.Body.size()));
  for (const auto& [name, value] : answer.Headers.Lines()) head += name + ": " + value + "\r\n";
  stream.Write(head + "\r\n");
  if (request.Method != "HEAD") {
    std::string_view body(answer.Body.data(), answer.Body.size() - answer.Withheld);
    if (answer.HalfWay) {
      stream.Write(body.substr(0, body.size() / 2));
      answer.HalfWay();
      body.remove_prefix(body.size() / 2);
    }
    stream.Write(body);
  }
  std::string rest;
  while (answer.Withheld > 0 && stream.ReadInto(rest)) {
  }
}
