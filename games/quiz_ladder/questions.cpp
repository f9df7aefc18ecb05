#include "games/quiz_ladder/questions.h"

#include <set>
#include <sstream>

#include "engine/core/strings.h"
#include "games/quiz_ladder/saved.h"

namespace triviamillion {

int QuestionItem::DifficultyNumber() const {
  if (difficulty_ < 0) difficulty_ = ParseInt(Difficulty).value_or(0);
  return difficulty_;
}

// --- Reading ---

namespace {

// The signs that have a name. A number says where those behind it begin.
constexpr const char* kNamedSigns =
    "22: quot 26: amp apos 3C: lt 3E: gt A0: nbsp iexcl cent pound curren yen brvbar sect uml copy ordf "
    "laquo not shy reg macr deg plusmn sup2 sup3 acute micro para middot cedil sup1 ordm raquo frac14 "
    "frac12 frac34 iquest Agrave Aacute Acirc Atilde Auml Aring AElig Ccedil Egrave Eacute Ecirc Euml "
    "Igrave Iacute Icirc Iuml ETH Ntilde Ograve Oacute Ocirc Otilde Ouml times Oslash Ugrave Uacute Ucirc "
    "Uuml Yacute THORN szlig agrave aacute acirc atilde auml aring aelig ccedil egrave eacute ecirc euml "
    "igrave iacute icirc iuml eth ntilde ograve oacute ocirc otilde ouml divide oslash ugrave uacute "
    "ucirc uuml yacute thorn yuml 152: OElig oelig 160: Scaron scaron 178: Yuml 192: fnof 2C6: circ 2DC: "
    "tilde 391: Alpha Beta Gamma Delta Epsilon Zeta Eta Theta Iota Kappa Lambda Mu Nu Xi Omicron Pi Rho "
    "3A3: Sigma Tau Upsilon Phi Chi Psi Omega 3B1: alpha beta gamma delta epsilon zeta eta theta iota "
    "kappa lambda mu nu xi omicron pi rho sigmaf sigma tau upsilon phi chi psi omega 3D1: thetasym upsih "
    "3D6: piv 2002: ensp emsp 2009: thinsp 200C: zwnj zwj lrm rlm 2013: ndash mdash 2018: lsquo rsquo "
    "sbquo 201C: ldquo rdquo bdquo 2020: dagger Dagger bull 2026: hellip 2030: permil 2032: prime Prime "
    "2039: lsaquo rsaquo 203E: oline 2044: frasl 20AC: euro 2111: image 2118: weierp 211C: real 2122: "
    "trade 2135: alefsym 2190: larr uarr rarr darr harr 21B5: crarr 21D0: lArr uArr rArr dArr hArr 2200: "
    "forall 2202: part exist 2205: empty 2207: nabla isin notin 220B: ni 220F: prod 2211: sum minus 2217: "
    "lowast 221A: radic 221D: prop infin 2220: ang 2227: and or cap cup int 2234: there4 223C: sim 2245: "
    "cong 2248: asymp 2260: ne equiv 2264: le ge 2282: sub sup nsub 2286: sube supe 2295: oplus 2297: "
    "otimes 22A5: perp 22C5: sdot 2308: lceil rceil lfloor rfloor 2329: lang rang 25CA: loz 2660: spades "
    "2663: clubs 2665: hearts diams";

std::map<std::string, unsigned long> CodesByName() {
  std::map<std::string, unsigned long> codes;
  std::istringstream words(kNamedSigns);
  unsigned long next = 0;
  for (std::string word; words >> word;) {
    if (word.ends_with(':')) next = std::stoul(word, nullptr, 16);
    else codes[word] = next++;
  }
  return codes;
}

std::string DecodedEntity(const std::string& name) {
  static const std::map<std::string, unsigned long> names = CodesByName();
  unsigned long code = 0;
  if (name.size() > 1 && name[0] == '#') {
    const bool isHex = name[1] == 'x' || name[1] == 'X';
    char* end = nullptr;
    code = std::strtoul(name.c_str() + (isHex ? 2 : 1), &end, isHex ? 16 : 10);
    if (*end || code > 0x10FFFF) code = 0;
  } else if (auto found = names.find(name); found != names.end()) code = found->second;
  std::string out;
  if (code) AppendLetter(out, uint32_t(code));
  return out;
}

void DecodeHtml(std::string& text) {
  constexpr size_t kLongest = 10;
  for (size_t at = 0; (at = text.find('&', at)) != text.npos; ++at) {
    const size_t end = text.find(';', at);
    if (end == text.npos || end - at > kLongest) continue;
    const std::string sign = DecodedEntity(text.substr(at + 1, end - at - 1));
    if (sign.empty()) continue;
    text.replace(at, end - at + 1, sign);
    at += sign.size() - 1;
  }
}

std::string Trimmed(const std::string& text, std::string_view signs) {
  const size_t first = text.find_first_not_of(signs);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(signs) - first + 1);
}

std::string CleanCell(std::string text) {
  text = Replaced(text, "\"\"", "\"");
  text = Trimmed(text, " ");
  return text.starts_with('"') && text.ends_with('"') ? Trimmed(text, "\"") : text;
}

std::vector<std::string> Split(const std::string& text, char divider) {
  std::vector<std::string> parts(1);
  for (char c : text) {
    if (c == divider) parts.emplace_back();
    else parts.back() += c;
  }
  return parts;
}

}  // namespace

std::vector<QuestionItem> ReadJsonQuestions(std::string text) {
  text = Replaced(text, "\"Wrong Answer", "\"WrongAnswer");
  auto questions = FromJson<Questions>(Join(R"({"response_code":0,"results":)", text, "}")).results;
  for (QuestionItem& q : questions) {
    for (std::string* part :
         {&q.Сategory, &q.Question, &q.CORRECT, &q.WrongAnswer1, &q.WrongAnswer2, &q.WrongAnswer3})
      DecodeHtml(*part);
  }
  return questions;
}

std::vector<QuestionItem> ReadCsvQuestions(const std::string& text) {
  constexpr int kFirstId = 1000;
  std::vector<QuestionItem> questions;
  const std::vector<std::string> lines = Split(text, '\n');
  for (size_t i = 1; i < lines.size(); ++i) {
    const std::vector<std::string> cells = Split(Trimmed(lines[i], "\r"), ';');
    if (cells.size() != 7 || cells[0].empty()) continue;
    const std::optional<int> right = ParseInt(Trimmed(cells[5], " ")),
                             share = ParseInt(Trimmed(cells[6], " "));
    if (!right || *right < 1 || *right > 4 || !share) {
      LogError("expected the number of the right answer and a percentage, found \"", lines[i], "\"");
      continue;
    }
    std::vector<std::string> wrong;
    for (int cell = 1; cell <= 4; ++cell) {
      if (cell != *right) wrong.push_back(CleanCell(cells[size_t(cell)]));
    }
    QuestionItem question;
    question.QID = Join(kFirstId + int(questions.size()));
    question.Difficulty = Join((100 - *share) / 10);
    question.Question = CleanCell(cells[0]);
    question.CORRECT = CleanCell(cells[size_t(*right)]);
    question.WrongAnswer1 = wrong[0], question.WrongAnswer2 = wrong[1], question.WrongAnswer3 = wrong[2];
    questions.push_back(question);
  }
  return questions;
}

void QuestionsController::OnCreate() {
  Latest::OnCreate();
  const bool isGerman = Localization->languageSelected() == Language::German && !germamDataFiles.empty();
  for (const Ref<TextAsset>& file : isGerman ? germamDataFiles : questionsDataJsons) {
    if (isGerman) Log("### Start parsing ", file->Name());
    for (QuestionItem& one : isGerman ? ReadCsvQuestions(file->text) : ReadJsonQuestions(file->text))
      questions.push_back(std::move(one));
  }
}

// --- A game's questions ---

int DifficultyOfRung(int number) {
  constexpr int kDifficulties[] = {1, 2, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 8, 9, 10};
  return number >= 1 && number <= int(std::size(kDifficulties)) ? kDifficulties[number - 1] : 1;
}

std::vector<QuestionItem> DrawQuestions(const std::vector<QuestionItem>& bank, int count) {
  if (bank.empty()) throw std::runtime_error("expected questions, found none");
  constexpr int kRestHours = 14 * 24, kStep = 12, kLeast = -24;
  std::vector<QuestionItem> drawn;
  std::set<std::string> ids;
  for (int i = 0; i < count; ++i) {
    std::vector<const QuestionItem*> candidates;
    for (int hours = kRestHours; hours >= kLeast && candidates.empty(); hours -= kStep) {
      for (const QuestionItem& one : bank) {
        if (one.DifficultyNumber() == DifficultyOfRung(i + 1) && !ids.contains(one.QID) &&
            QuestionTimeController::IsOlderThan(one.QID, hours))
          candidates.push_back(&one);
      }
    }
    if (candidates.empty()) {
      for (const QuestionItem& one : bank) candidates.push_back(&one);
    }
    drawn.push_back(*Dice().Pick(candidates));
    ids.insert(drawn.back().QID);
  }
  return drawn;
}

Level::Level(int questionCount)
    : questions(DrawQuestions(QuestionsController::instance->questions, questionCount)),
      shown_(questions.at(0)) {
  QuestionTimeController::SetLastShow(shown_.QID);
}

void Level::NextQuestion() {
  if (currentQuestionId + 1 >= int(questions.size())) return (*onLevelCompleted)();
  shown_ = questions[size_t(++currentQuestionId)];
  QuestionTimeController::SetLastShow(shown_.QID);
  (*onQuestionChanged)(shown_);
}

void Level::PickOneQuestion() {
  const std::string& difficulty = questions[size_t(currentQuestionId)].Difficulty;
  const auto othersThan = [&](const std::set<std::string>& had) {
    std::vector<const QuestionItem*> others;
    for (const QuestionItem& one : QuestionsController::instance->questions) {
      if (one.Difficulty == difficulty && !had.contains(one.QID)) others.push_back(&one);
    }
    return others;
  };
  std::set<std::string> had = others_;
  for (const QuestionItem& one : questions) had.insert(one.QID);
  std::vector<const QuestionItem*> others = othersThan(had);
  if (others.empty()) others = othersThan({shown_.QID});  // better one of its own than the same again
  if (!others.empty()) shown_ = *Dice().Pick(others);
  others_.insert(shown_.QID);
  (*onQuestionChanged)(shown_);
}

REGISTER_RECORD(QuestionItem, QID, Сategory, Difficulty, Question, CORRECT, WrongAnswer1, WrongAnswer2,
                WrongAnswer3);
REGISTER_RECORD(Questions, response_code, results);
REGISTER(QuestionsController, questionsDataJsons, germamDataFiles);
REGISTER(ResourcesLoader);
REGISTER(TextUILocalizator, key, value);
REGISTER(ImageUILocalizator, key);
REGISTER(LanguageChangerDropdown);
REGISTER(AudioController, sounds, music);

}  // namespace triviamillion
