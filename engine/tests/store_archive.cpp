#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/store/archive.h"
#include "engine/store/files.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::string Zipped(const std::vector<ArchiveEntry>& entries) {
  TemporaryFolder folder;
  WriteArchive(folder.Path() + "/a.zip", entries);
  return ReadFile(folder.Path() + "/a.zip");
}

size_t FilesIn(const std::string& folder) {
  return size_t(std::distance(std::filesystem::recursive_directory_iterator(folder), {}));
}

TEST(Archive, GivesItsEntriesInOrder) {
  TemporaryFolder folder;
  const std::string path = folder.Path() + "/new/duel.pack";
  const std::string noise(300000, '\7');
  WriteArchive(path, {{"scenes/Tower", noise}, {"a.png", std::string("\0png", 4), false}, {"empty", ""}});
  Archive archive(path);
  EXPECT_THAT(archive.Names(), ElementsAre("scenes/Tower", "a.png", "empty"));
  EXPECT_EQ(archive.Read("scenes/Tower"), noise);
  EXPECT_EQ(archive.Read("a.png"), std::string("\0png", 4));
  EXPECT_EQ(archive.Read("empty"), "");
  EXPECT_TRUE(archive.Has("a.png"));
  EXPECT_FALSE(archive.Has("A.PNG"));
  EXPECT_THROW(archive.Read("b.png"), FileError);
}

TEST(Archive, RefusesWhatIsDamaged) {
  TemporaryFolder folder;
  const std::string path = folder.Path() + "/a.pack";
  EXPECT_THROW(Archive{path}, FileError);

  std::string bytes = Zipped({{"text", "a text that is stored as it is", false}});
  bytes[bytes.find("stored")] = 'S';
  WriteFile(path, bytes);
  EXPECT_THROW(Archive(path).Read("text"), FileError);

  WriteFile(path, bytes.substr(0, bytes.size() / 2));
  EXPECT_THROW(Archive{path}, FileError);
}

TEST(Unzip, WritesFilesOverWhatIsThere) {
  TemporaryFolder folder;
  WriteFile(folder.Path() + "/solitaire/old", "stays");
  WriteFile(folder.Path() + "/solitaire/game", "an older and longer version");
  Unzip(Zipped({{"solitaire/", ""}, {"solitaire/game", "new"}, {"solitaire/a/./b", "deep"}, {"empty/", ""}}),
        folder.Path());
  EXPECT_EQ(ReadFile(folder.Path() + "/solitaire/game"), "new");
  EXPECT_EQ(ReadFile(folder.Path() + "/solitaire/a/b"), "deep");
  EXPECT_EQ(ReadFile(folder.Path() + "/solitaire/old"), "stays");
  EXPECT_FALSE(std::filesystem::exists(folder.Path() + "/empty"));
}

TEST(Unzip, RefusesAWholeArchiveForOneBadEntry) {
  for (const char* name : {"../out", "a/../../out", "/tmp/out", "..", "a/..", "."}) {
    TemporaryFolder folder;
    try {
      Unzip(Zipped({{"good", "1"}, {name, "2"}}), folder.Path());
      ADD_FAILURE() << name << " was unpacked";
    } catch (const FileError& e) {
      EXPECT_THAT(e.what(), HasSubstr(name));
    }
    EXPECT_EQ(FilesIn(folder.Path()), 0u) << name;
  }
}

TEST(Unzip, KeepsToItsLimits) {
  TemporaryFolder folder;
  const std::string zip = Zipped({{"a", std::string(60, 'a')}, {"b", std::string(60, 'b')}});
  EXPECT_THROW(Unzip(zip, folder.Path(), {.bytes = 119}), FileError);
  EXPECT_THROW(Unzip(zip, folder.Path(), {.files = 1}), FileError);
  EXPECT_EQ(FilesIn(folder.Path()), 0u);
  Unzip(zip, folder.Path(), {.bytes = 120, .files = 2});
  EXPECT_EQ(FilesIn(folder.Path()), 2u);
  EXPECT_THROW(Unzip(zip.substr(0, 100), folder.Path()), FileError);
}

}  // namespace
}  // namespace engine
