// The network: requests that are started, and looked at in later frames.
//
//   auto request = App::Current().network->Get("https://example.org/levels.json");
//   while (!request->isFinished) co_await NextFrame();
//   if (!request->HasFailed()) Read(request->body);
#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {

using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

// A request and what has come of it so far. Its last fields are filled in by the network.
class HttpRequest {
 public:
  std::string url;
  bool isPost = false;
  std::string sent;  // the body of a POST
  HttpHeaders headers;
  size_t mostBytes = size_t(256) << 20;  // a longer answer fails

  float progress = 0;  // 0..1; grows with every byte, even when the length is not known
  bool isFinished = false;
  bool isHttpError = false;          // the server answered with a status of 400 or more
  bool isNetworkError = false;       // there was no complete answer
  std::string error;                 // what went wrong, for the log
  int status = 0;                    // 0 for a file
  std::vector<std::string> visited;  // every address that has answered: its own and those it was led on to
  std::string body;                  // of an HTTP error, too

  bool HasFailed() const { return isHttpError || isNetworkError; }
  // Ends it at once, as a network error. Letting go of a request does not stop it.
  void Abort() { Fail("aborted"); }

  // For a network: the two ways in which a request ends. A finished one doesn't change any more.
  void Finish(int status);
  void Fail(const std::string& error);
};

class Network {
 public:
  virtual ~Network() = default;
  std::shared_ptr<HttpRequest> Get(const std::string& url, HttpHeaders headers = {});
  // For settings and lists: an answer that could not be read within a frame fails.
  std::shared_ptr<HttpRequest> GetText(const std::string& url);
  std::shared_ptr<HttpRequest> Post(const std::string& url, std::string body, HttpHeaders headers = {});
  // Whether the device is connected at all; nothing is sent.
  virtual bool IsReachable() const = 0;
  virtual void Update() = 0;  // once a frame: requests move on only here

 protected:
  virtual void Start(const std::shared_ptr<HttpRequest>& request) = 0;
};

// The real network: http, https, and local files by their "file:" address.
class Http : public Network {
 public:
  Http();
  ~Http() override;  // unfinished requests are dropped
  bool IsReachable() const override;
  void Update() override;

 protected:
  void Start(const std::shared_ptr<HttpRequest>& request) override;

 private:
  struct Transfer;
  struct Native;
  std::unique_ptr<Native> native_;  // made with the first request
};

// A network for tests: gives the answers that it was told, one frame later. Local files are read as usual.
class FakeNetwork : public Http {
 public:
  struct Answer {
    std::string body;
    int status = 200;  // 0: never ends by itself; the test moves the request on, or lets it stall
    std::vector<std::string> visited{};
  };
  std::map<std::string, Answer> answers;  // by address; all others fail
  bool isReachable = true;
  std::vector<std::shared_ptr<HttpRequest>> requests;  // every one so far, files apart

  bool IsReachable() const override { return isReachable; }
  void Update() override;

 protected:
  void Start(const std::shared_ptr<HttpRequest>& request) override;
};

// The "file:" address of a path.
std::string FileAddress(const std::string& path);

}  // namespace engine
