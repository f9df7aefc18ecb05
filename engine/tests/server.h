// The other side of a request, for tests of the real network.
#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <thread>

namespace engine {

// A server of this machine for one request: its answer is written by the test.
class Server {
 public:
  class Visitor {
   public:
    explicit Visitor(int socket) : socket_(socket) {}
    void Say(const std::string& text) { ::send(socket_, text.data(), text.size(), MSG_NOSIGNAL); }
    // Until the text has come, or the visitor has left.
    std::string HearUntil(const std::string& end) {
      std::string heard;
      char buffer[4096];
      while (heard.find(end) == std::string::npos) {
        ssize_t count = ::recv(socket_, buffer, sizeof buffer, 0);
        if (count <= 0) break;
        heard.append(buffer, size_t(count));
      }
      return heard;
    }
    bool HasLeft() {
      char byte;
      return ::recv(socket_, &byte, 1, 0) == 0;
    }

   private:
    int socket_;
  };

  explicit Server(std::function<void(Visitor&)> answer) : socket_(::socket(AF_INET, SOCK_STREAM, 0)) {
    ::setenv("no_proxy", "127.0.0.1", 1);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    ::bind(socket_, reinterpret_cast<sockaddr*>(&address), length);
    ::listen(socket_, 1);
    ::getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &length);
    url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/file";
    thread_ = std::thread([this, answer] {
      pollfd waiting{socket_, POLLIN, 0};
      if (::poll(&waiting, 1, 10000) != 1) return;
      int client = ::accept(socket_, nullptr, nullptr);
      timeval patience{10, 0};
      ::setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
      Visitor visitor(client);
      answer(visitor);
      ::close(client);
    });
  }
  ~Server() {
    thread_.join();
    ::close(socket_);
  }
  std::string url;

 private:
  int socket_;
  std::thread thread_;
};

}  // namespace engine
