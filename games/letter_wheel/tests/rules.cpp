// Crosswords and levels without a screen.
#include "games/letter_wheel/rules.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "games/letter_wheel/level.h"

namespace words {
namespace {

std::vector<CrossedWord> Cross(const std::vector<std::string>& answers) {
  CrosswordGenerator generator;
  generator.SetWords(answers);
  return generator.Generate();
}

TEST(Crossword, TheLongestWordLiesFirstAndOthersCrossItWhereTheWholeStaysSmall) {
  const std::vector<CrossedWord> words = Cross({"at", "cat", "act"});
  ASSERT_EQ(words.size(), 3u);
  EXPECT_EQ(words[0].word, Letters("cat"));
  EXPECT_TRUE(words[0].horizontal);
  EXPECT_EQ(words[1].word, Letters("act"));
  EXPECT_FALSE(words[1].horizontal);
  EXPECT_EQ(Cross({"tea"}).size(), 1u);
  EXPECT_EQ(Cross({"tea", "own"}).size(), 1u) << "they share no letter";
  EXPECT_EQ(Cross({"мир", "он"}).size(), 1u) << "nor do these, though they share a byte";
}

TEST(Levels, ARecordThatCannotBePlayedIsRefused) {
  const GameLevel level = ReadLevel("name\r\nname||men|\nmane||amen\n");
  EXPECT_THAT(level.answers, testing::ElementsAre("name", "men"));
  EXPECT_THAT(level.validWords, testing::ElementsAre("mane", "amen"));
  for (const char* text : {"", "name", "name\n\n", "name\nmoon", "no\nnoon", "оя\nЏ"})
    EXPECT_THROW(ReadLevel(text), std::runtime_error) << text;
}

}  // namespace
}  // namespace words
