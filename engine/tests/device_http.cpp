#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <atomic>
#include <functional>
#include <thread>

#include "engine/device/http.h"
#include "engine/store/files.h"
#include "engine/tests/server.h"

// Takes the place of the system's own, as if no name server answered. Only one test asks for a name.
extern "C" int getaddrinfo(const char*, const char*, const addrinfo*, addrinfo**) {
  std::this_thread::sleep_for(std::chrono::seconds(3));
  return EAI_AGAIN;
}

namespace engine {
namespace {

using namespace std::chrono_literals;
using testing::HasSubstr;

// Frames go by until the condition holds; false after 10 seconds.
bool UpdateUntil(Network& network, const std::function<bool()>& condition) {
  auto end = std::chrono::steady_clock::now() + 10s;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) return false;
    network.Update();
    std::this_thread::sleep_for(1ms);
  }
  return true;
}

TEST(Http, ShowsHowFarADownloadIs) {
  std::atomic<bool> goOn = false;
  Server server([&](Server::Visitor& visitor) {
    visitor.HearUntil("\r\n\r\n");
    visitor.Say("HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\n12");
    while (!goOn) std::this_thread::sleep_for(1ms);
    visitor.Say("345678");
  });
  Http http;
  auto request = http.Get(server.url);
  EXPECT_EQ(request->progress, 0);
  EXPECT_TRUE(UpdateUntil(http, [&] { return request->progress > 0; }));
  EXPECT_EQ(request->progress, 0.25f);
  EXPECT_FALSE(request->isFinished);
  goOn = true;
  ASSERT_TRUE(UpdateUntil(http, [&] { return request->isFinished; }));
  EXPECT_FALSE(request->HasFailed()) << request->error;
  EXPECT_EQ(request->body, "12345678");
  EXPECT_EQ(request->status, 200);
  EXPECT_EQ(request->progress, 1);
}

TEST(Http, MovesOnWhenTheLengthIsNotKnown) {
  std::atomic<int> parts = 1;
  Server server([&](Server::Visitor& visitor) {
    visitor.HearUntil("\r\n\r\n");
    visitor.Say("HTTP/1.1 200 OK\r\n\r\n");
    for (int said = 0; said < 2; ++said) {
      while (parts <= said) std::this_thread::sleep_for(1ms);
      visitor.Say(std::string(1000, 'x'));
    }
  });
  Http http;
  auto request = http.Get(server.url);
  EXPECT_TRUE(UpdateUntil(http, [&] { return request->body.size() == 1000; }));
  float first = request->progress;
  EXPECT_GT(first, 0);
  parts = 2;
  EXPECT_TRUE(UpdateUntil(http, [&] { return request->progress > first; }));
  ASSERT_TRUE(UpdateUntil(http, [&] { return request->isFinished; }));
  EXPECT_EQ(request->body.size(), 2000u);
}

TEST(Http, UnpacksWhatAServerKeepsCompressed) {
  constexpr std::string_view kPacked(
      "\037\213\010\000\000\000\000\000\002\003\313\111\055\113\315\051\126\310\301\102\001\000\043\370\276"
      "\272\033\000\000\000",
      30);
  Server server([&](Server::Visitor& visitor) {
    visitor.HearUntil("\r\n\r\n");
    visitor.Say("HTTP/1.1 200 OK\r\nContent-Encoding: gzip\r\nContent-Length: 30\r\n\r\n" +
                std::string(kPacked));
  });
  Http http;
  auto request = http.Get(server.url);
  ASSERT_TRUE(UpdateUntil(http, [&] { return request->isFinished; }));
  EXPECT_EQ(request->body, "levels levels levels levels");
}

TEST(Http, SendsABodyAndHeaders) {
  std::string heard;
  {
    Server server([&](Server::Visitor& visitor) {
      heard = visitor.HearUntil("score=7&name=\n");
      visitor.Say("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone");
    });
    Http http;
    auto request = http.Post(server.url, "score=7&name=\n", {{"X-Game", "duel"}});
    ASSERT_TRUE(UpdateUntil(http, [&] { return request->isFinished; }));
    EXPECT_TRUE(request->isHttpError);
    EXPECT_FALSE(request->isNetworkError);
    EXPECT_EQ(request->status, 404);
    EXPECT_EQ(request->body, "gone");
    EXPECT_THAT(request->error, HasSubstr("404"));
  }
  EXPECT_THAT(heard, testing::StartsWith("POST /file HTTP/1.1\r\n"));
  EXPECT_THAT(heard, HasSubstr("X-Game: duel\r\n"));
}

TEST(Http, PostsArriveInTheirOrder) {
  Server server([&](Server::Visitor& visitor) {
    for (const char* body : {"first", "second"}) {
      visitor.HearUntil(body);
      visitor.Say("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
    }
  });
  Http http;
  auto first = http.Post(server.url, "first"), second = http.Post(server.url, "second");
  EXPECT_TRUE(UpdateUntil(http, [&] { return second->isFinished; }));
  EXPECT_FALSE(first->HasFailed() || second->HasFailed());
}

TEST(Http, LeavesAServerThatStallsWhenAborted) {
  std::atomic<bool> hasLeft = false;
  {
    Server server([&](Server::Visitor& visitor) {
      visitor.HearUntil("\r\n\r\n");
      visitor.Say("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf");
      hasLeft = visitor.HasLeft();
    });
    Http http;
    auto request = http.Get(server.url);
    EXPECT_TRUE(UpdateUntil(http, [&] { return !request->body.empty(); }));
    request->Abort();
    EXPECT_TRUE(request->isFinished && request->isNetworkError);
    http.Update();
  }
  EXPECT_TRUE(hasLeft);
}

TEST(Http, NeverWaitsForASilentNameServer) {
  const auto begin = std::chrono::steady_clock::now();
  {
    Http http;
    auto aborted = http.Get("http://levels.test/"), dropped = http.Get("http://levels.test/");
    http.Update();
    aborted->Abort();
    http.Update();
  }
  EXPECT_LT(std::chrono::steady_clock::now() - begin, 2s);
}

TEST(Http, ReportsWhatIsNoWholeAnswer) {
  const std::pair<const char*, const char*> kCases[] = {
      {"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf", "bytes"},            // the line breaks
      {"HTTP/1.1 200 OK\r\nContent-Length: 1001\r\n\r\nx", "longer than 1000"},   // known to be too long
      {"HTTP/1.1 302 Found\r\nLocation: file:///etc/passwd\r\n\r\n", "rotocol"},  // no server reads our files
  };
  for (const auto& [answer, error] : kCases) {
    Server server([&, text = answer](Server::Visitor& visitor) {
      visitor.HearUntil("\r\n\r\n");
      visitor.Say(text);
    });
    Http http;
    auto request = http.Get(server.url);
    request->mostBytes = 1000;
    ASSERT_TRUE(UpdateUntil(http, [&] { return request->isFinished; }));
    EXPECT_TRUE(request->isNetworkError);
    EXPECT_FALSE(request->isHttpError);
    EXPECT_THAT(request->error, HasSubstr(error));
  }
}

TEST(Http, TellsWhereItWasLedTo) {
  auto answer = [](std::string text) {
    return [text](Server::Visitor& visitor) {
      visitor.HearUntil("\r\n\r\n");
      visitor.Say(text);
    };
  };
  Server store(answer("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n"));
  Server link(answer("HTTP/1.1 302 Found\r\nContent-Length: 0\r\nLocation: " + store.url + "\r\n\r\n"));
  Http http;
  auto request = http.Get(link.url);
  EXPECT_TRUE(UpdateUntil(http, [&] { return request->isFinished; }));
  EXPECT_THAT(request->visited, testing::ElementsAre(link.url, store.url));
}

TEST(Http, ReadsLocalFiles) {
  TemporaryFolder folder;
  const std::string path = folder.Path() + "/100% my levels#1.zip";
  WriteFile(path, std::string(3000000, 'z'));
  Http http;
  auto good = http.Get(FileAddress(path)), missing = http.Get(FileAddress(path + "x"));
  ASSERT_TRUE(UpdateUntil(http, [&] { return good->isFinished && missing->isFinished; }));
  EXPECT_FALSE(good->HasFailed()) << good->error;
  EXPECT_EQ(good->body.size(), 3000000u);
  EXPECT_TRUE(missing->isNetworkError);
}

}  // namespace
}  // namespace engine
