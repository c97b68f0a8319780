#pragma once

#include <functional>
#include <future>
#include <string>

// Questions that a server answers with a single datagram, without a connection.
namespace engine::Datagram {

// The first answer; throws when the server has no address or sends none in time. A thread of its own looks the name up
// and waits, so that nobody has to: the future may be dropped at any time.
std::future<std::string> Ask(std::string host, uint16_t port, std::string question, float timeout);

// For tests: answers in place of the network; null brings the network back.
void Script(std::function<std::future<std::string>(const std::string& question)> answer);

}  // namespace engine::Datagram
