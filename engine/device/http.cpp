#include "engine/device/http.h"

#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "engine/core/log.h"

namespace engine {

// --- Requests ---

void HttpRequest::Finish(int newStatus) {
  if (isFinished) return;
  isFinished = true;
  progress = 1;
  status = newStatus;
  isHttpError = status >= 400;
  if (isHttpError) error = Join("the server answered with status ", status);
}
void HttpRequest::Fail(const std::string& newError) {
  if (isFinished) return;
  isFinished = isNetworkError = true;
  error = newError;
}

std::shared_ptr<HttpRequest> Network::Get(const std::string& url, HttpHeaders headers) {
  auto request = std::make_shared<HttpRequest>();
  request->url = url;
  request->headers = std::move(headers);
  Start(request);
  return request;
}
std::shared_ptr<HttpRequest> Network::GetText(const std::string& url) {
  std::shared_ptr<HttpRequest> request = Get(url);
  request->mostBytes = size_t(256) << 10;
  return request;
}
std::shared_ptr<HttpRequest> Network::Post(const std::string& url, std::string body, HttpHeaders headers) {
  auto request = std::make_shared<HttpRequest>();
  request->url = url;
  request->isPost = true;
  request->sent = std::move(body);
  request->headers = std::move(headers);
  Start(request);
  return request;
}

// --- The real network ---

namespace {

constexpr long kConnectSeconds = 20, kSilentSeconds = 60, kMostRedirects = 5;
constexpr long kReadBytes = 512 * 1024;  // at a time: one read a frame must keep up with a fast line
constexpr auto kMostTimePerFrame = std::chrono::milliseconds(1);
constexpr double kHalfway = 1 << 20;  // bytes at which an answer of unknown length shows a progress of 1/2

}  // namespace

struct Http::Transfer {
  std::shared_ptr<HttpRequest> request;
  CURL* handle = curl_easy_init();
  curl_slist* headers = nullptr;
  char error[CURL_ERROR_SIZE] = "";
  bool hasBegun = false;

  explicit Transfer(std::shared_ptr<HttpRequest> started) : request(std::move(started)) {
    for (const auto& [name, value] : request->headers)
      headers = curl_slist_append(headers, Join(name, ": ", value).c_str());
    curl_easy_setopt(handle, CURLOPT_URL, request->url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https,file");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, kMostRedirects);
    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // or ending it would wait for a silent name server
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, kSilentSeconds);
    curl_easy_setopt(handle, CURLOPT_BUFFERSIZE, kReadBytes);
    curl_easy_setopt(handle, CURLOPT_USERAGENT, "Kivora");
    // Nothing is asked for compressed; what comes so all the same is unpacked.
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "identity");
    curl_easy_setopt(handle, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, error);
    curl_easy_setopt(handle, CURLOPT_PRIVATE, this);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, &Transfer::Receive);
    curl_easy_setopt(handle, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(handle, CURLOPT_HEADERFUNCTION, &Transfer::ReceiveHeader);
    if (request->isPost) {
      curl_easy_setopt(handle, CURLOPT_POST, 1L);
      curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request->sent.size()));
      curl_easy_setopt(handle, CURLOPT_POSTFIELDS, request->sent.data());
    }
  }
  ~Transfer() {
    curl_easy_cleanup(handle);
    curl_slist_free_all(headers);
  }
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  static size_t ReceiveHeader(char* bytes, size_t size, size_t count, void* data) {
    auto& self = *static_cast<Transfer*>(data);
    char* address = nullptr;
    curl_easy_getinfo(self.handle, CURLINFO_EFFECTIVE_URL, &address);
    std::vector<std::string>& visited = self.request->visited;
    bool isFirstLine = std::string_view(bytes, size * count).starts_with("HTTP/");
    if (isFirstLine && address && (visited.empty() || visited.back() != address)) visited.push_back(address);
    return size * count;
  }
  static size_t Receive(char* bytes, size_t size, size_t count, void* data) {
    auto& self = *static_cast<Transfer*>(data);
    try {
      return self.Take({bytes, size * count}) ? size * count : 0;
    } catch (const std::exception& e) {  // it must not pass through the library, which is written in C
      self.request->Fail(Join("no room for the answer: ", e.what()));
      return 0;
    }
  }
  bool Take(std::string_view bytes) {
    curl_off_t length = -1;
    curl_easy_getinfo(handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    std::string& body = request->body;
    if (std::max(body.size() + bytes.size(), size_t(std::max<curl_off_t>(length, 0))) > request->mostBytes) {
      request->Fail(Join("the answer is longer than ", request->mostBytes, " bytes"));
      return false;
    }
    if (body.empty() && length > 0) body.reserve(size_t(length));
    body += bytes;
    const double received = double(body.size());  // more than the length where it came compressed
    request->progress =
        float(received / (length > 0 ? std::max(double(length), received) : received + kHalfway));
    return true;
  }
};

struct Http::Native {
  CURLM* multi = curl_multi_init();
  std::vector<std::unique_ptr<Transfer>> transfers;

  ~Native() {
    while (!transfers.empty()) Drop(0);
    curl_multi_cleanup(multi);
  }
  // What is posted to one address arrives in order: each waits for the one before.
  void BeginThoseDue() {
    for (auto one = transfers.begin(); one != transfers.end(); ++one) {
      const HttpRequest& request = *(*one)->request;
      auto isBefore = [&](const auto& other) {
        return request.isPost && other->request->isPost && other->request->url == request.url;
      };
      if ((*one)->hasBegun || std::any_of(transfers.begin(), one, isBefore)) continue;
      (*one)->hasBegun = true;
      curl_multi_add_handle(multi, (*one)->handle);
    }
  }
  void Drop(size_t index) {
    curl_multi_remove_handle(multi, transfers[index]->handle);
    transfers.erase(transfers.begin() + ptrdiff_t(index));
  }
  size_t Received() const {
    size_t sum = 0;
    for (const auto& transfer : transfers) sum += transfer->request->body.size();
    return sum;
  }
};

Http::Http() = default;
Http::~Http() = default;

void Http::Start(const std::shared_ptr<HttpRequest>& request) {
  if (!native_) {
    [[maybe_unused]] static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
    native_ = std::make_unique<Native>();
  }
  native_->transfers.push_back(std::make_unique<Transfer>(request));
}

void Http::Update() {
  if (!native_ || native_->transfers.empty()) return;
  auto dropFinished = [&] {
    for (size_t i = native_->transfers.size(); i-- > 0;)
      if (native_->transfers[i]->request->isFinished) native_->Drop(i);
  };
  dropFinished();  // those that were aborted
  native_->BeginThoseDue();

  // As long as more comes in, within the frame's share of time.
  auto end = std::chrono::steady_clock::now() + kMostTimePerFrame;
  for (size_t before = SIZE_MAX; before != native_->Received() && std::chrono::steady_clock::now() < end;) {
    before = native_->Received();
    int running = 0;
    curl_multi_perform(native_->multi, &running);
  }

  int left = 0;
  while (CURLMsg* message = curl_multi_info_read(native_->multi, &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    Transfer* transfer = nullptr;
    long status = 0;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    curl_easy_getinfo(message->easy_handle, CURLINFO_RESPONSE_CODE, &status);
    CURLcode code = message->data.result;
    if (code == CURLE_OK) transfer->request->Finish(int(status));
    else transfer->request->Fail(*transfer->error ? transfer->error : curl_easy_strerror(code));
  }
  dropFinished();
}

bool Http::IsReachable() const {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return false;
  bool isFound = false;
  for (ifaddrs* one = all; one && !isFound; one = one->ifa_next) {
    bool isUp =
        (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
    if (!isUp || !one->ifa_addr) continue;
    int family = one->ifa_addr->sa_family;
    isFound = family == AF_INET ||
              (family == AF_INET6 &&
               !IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<sockaddr_in6*>(one->ifa_addr)->sin6_addr));
  }
  freeifaddrs(all);
  return isFound;
}

// --- The network of tests ---

void FakeNetwork::Start(const std::shared_ptr<HttpRequest>& request) {
  if (request->url.starts_with("file:")) Http::Start(request);
  else requests.push_back(request);
}

void FakeNetwork::Update() {
  Http::Update();
  for (const auto& request : requests) {
    if (request->isFinished) continue;
    auto answer = answers.find(request->url);
    if (!isReachable || answer == answers.end()) {
      request->Fail("no such server");
    } else if (request->visited = answer->second.visited; answer->second.status != 0) {
      request->body = answer->second.body;
      request->Finish(answer->second.status);
    }
  }
}

std::string FileAddress(const std::string& path) {
  std::string address = "file://";
  for (unsigned char c : std::filesystem::absolute(path).string()) {
    constexpr char kHex[] = "0123456789ABCDEF";
    if (std::isalnum(c) || std::string_view("/-_.~").find(char(c)) != std::string_view::npos)
      address += char(c);
    else address.append({'%', kHex[c >> 4], kHex[c & 15]});
  }
  return address;
}

}  // namespace engine
