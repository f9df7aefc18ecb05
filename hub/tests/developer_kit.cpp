#include "hub/spare/developer_kit.h"

#include "engine/tests/server.h"
#include "hub/tests/trial.h"

namespace JorlekKit {
namespace {

using namespace engine;

TEST(DeveloperKit, RunsAProgramWithoutAShellAndWaitsForItHoweverMuchItPrints) {
  kivora::Trial trial;
  bool isCalled = false;
  CMDHelper::RunCommand(
      "sh", "-c \"seq 100000; printf '%s|' \\$0 $* > told\" \"a b\" \"\" $HOME;ls", [&] { isCalled = true; },
      true);
  EXPECT_TRUE(isCalled);
  EXPECT_TRUE(std::filesystem::exists(trial.Folder("told")));
  CMDHelper::RunCommand("cp", "told \"a copy\"");
  EXPECT_TRUE(std::filesystem::exists(trial.Folder("a copy")));
  EXPECT_THROW(CMDHelper::RunCommand("no-such-program", ""), std::runtime_error);
  const auto start = std::chrono::steady_clock::now();
  CMDHelper::RunCommand("sh", "-c \"sleep 9 2> /dev/null &\"");
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5))
      << "only for the program itself";
}

TEST(DeveloperKit, FetchesFilesAndTellsFailures) {
  kivora::Trial trial;
  auto answer = [](const char* text) {
    return [text](Server::Visitor& visitor) {
      if (visitor.HearUntil("\r\n\r\n").find("User-Agent: Mozilla/5.0") != std::string::npos)
        visitor.Say(text);
    };
  };
  constexpr const char *kGood = "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello",
                       *kBad = "HTTP/1.1 404 Not Found\r\nContent-Length: 5\r\n\r\nhello";
  const std::string file = trial.Folder("fetched");
  EXPECT_EQ(NetworkManager::GetWWW(Server(answer(kGood)).url), "hello");
  NetworkManager::SaveLinkToFile(Server(answer(kGood)).url, file);
  EXPECT_EQ(ReadFile(file), "hello");
  EXPECT_THROW(NetworkManager::SaveLinkToFile(Server(answer(kBad)).url, file), std::runtime_error);

  for (bool isGood : {true, false}) {
    std::filesystem::remove(file);
    Server server(answer(isGood ? kGood : kBad));
    DownloadReport report;
    FileDownloader downloader;
    downloader.DownloadFile(server.url, file, {}, [&](const DownloadReport& end) { report = end; });
    for (int i = 0; i < 500 && !downloader.DownloadCompleted(); ++i) std::this_thread::sleep_for(10ms);
    EXPECT_TRUE(downloader.DownloadCompleted());
    EXPECT_EQ(report.error.empty(), isGood);
    EXPECT_EQ(std::filesystem::exists(file), isGood);
  }

  Server first(answer(kGood)), second(answer(kGood));
  FileDownloader downloader;
  downloader.DownloadFile(first.url, file, {},
                          [&](const DownloadReport&) { downloader.DownloadFile(second.url, file + " 2"); });
  for (int i = 0; i < 500 && !downloader.DownloadCompleted(); ++i) std::this_thread::sleep_for(10ms);
  EXPECT_TRUE(std::filesystem::exists(file + " 2"));
}

}  // namespace
}  // namespace JorlekKit
