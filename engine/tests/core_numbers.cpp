#include <gtest/gtest.h>

#include <limits>

#include "engine/core/numbers.h"
#include "engine/core/strings.h"

namespace engine {
namespace {

TEST(Numbers, AreWrittenAsPeopleReadThem) {
  const std::pair<double, const char*> kCases[] = {
      {0.1 + 0.2, "0.3"},        {-0.0, "0"},     {1234567, "1234567"},
      {1e14, "100000000000000"}, {1e15, "1E+15"}, {0.0001, "0.0001"},
      {0.00001, "1E-05"},        {-2.5, "-2.5"},  {1.0 / 3, "0.333333333333333"},
      {-INFINITY, "-Infinity"},  {NAN, "NaN"},
  };
  for (const auto& [value, text] : kCases) EXPECT_EQ(NumberText(value), text);
}

TEST(Numbers, FollowAPatternWithHalvesAwayFromZero) {
  const std::tuple<double, const char*, const char*> kCases[] = {
      {0, "#", ""},
      {0.4, "#", ""},
      {0.5, "#", "1"},
      {-0.4, "#", ""},
      {-2.5, "#", "-3"},
      {999.5, "#", "1000"},
      {1.234, "#.##", "1.23"},
      {1.005, "#.##", "1.01"},
      {2.5, "#.##", "2.5"},
      {15.25, "#.#", "15.3"},
      {0.05, "#.##", ".05"},
      {1, "#.##", "1"},
      {9.999, "#.##", "10"},
      {152.6, "#.", "153"},
      {5, "00", "05"},
      {123, "00", "123"},
      {0.5, "0.00", "0.50"},
      {0, "0.00", "0.00"},
      {7.126, "0.0#", "7.13"},
      {1e20, "#", "100000000000000000000"},
      {1e-20, "0.0#", "0.0"},
  };
  for (const auto& [value, pattern, text] : kCases)
    EXPECT_EQ(FormatNumber(value, pattern), text) << value << " as " << pattern;
}

TEST(Numbers, AreReadOnlyWhenTheWholeTextIsOne) {
  const std::pair<const char*, double> kGood[] = {
      {"0.3", 0.3}, {" -1.5E+3\n", -1500}, {"+7", 7}, {"1,234,567.5", 1234567.5}, {"-Infinity", -INFINITY}};
  for (const auto& [text, value] : kGood) EXPECT_EQ(ParseNumber(text), value) << text;
  for (const char* text : {"", " ", "abc", "1.2.3", "1.2,3", "12 3", "+-1", "0x10", "1e"})
    EXPECT_FALSE(ParseNumber(text)) << text;

  EXPECT_EQ(ParseInt(" -42 "), -42);
  for (const char* text : {"", "1.0", "2147483648", "7x"}) EXPECT_FALSE(ParseInt(text)) << text;
}

TEST(Numbers, RoundHalvesToTheEvenNeighbour) {
  EXPECT_EQ(RoundToInt(2.5), 2);
  EXPECT_EQ(RoundToInt(3.5), 4);
  EXPECT_EQ(RoundToInt(-0.5), 0);
  EXPECT_EQ(RoundToInt(1e300), std::numeric_limits<int>::max());
}

TEST(Texts, AreWrittenInCapitalsWithTheirAccents) {
  EXPECT_EQ(UpperCase("Café ÿ, Ёжик, αβγ, 漢字"), "CAFÉ Ÿ, ЁЖИК, ΑΒΓ, 漢字");
}

}  // namespace
}  // namespace engine
