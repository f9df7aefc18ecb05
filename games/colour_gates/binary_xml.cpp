#include "games/colour_gates/binary_xml.h"

#include <cstring>
#include <map>

#include "engine/core/log.h"
#include "engine/scene/types.h"
#include "framework/cryptography.h"

namespace zorvane {
using engine::DataError;
using engine::Join;

namespace {

constexpr std::string_view kInstance = "http://www.w3.org/2001/XMLSchema-instance";

// The first byte of each record. Those with a letter as prefix follow one another from "a" to "z", and the
// odd neighbour of a text ends its element, too.
enum Record : uint8_t {
  kEndElement = 0x01,
  kComment = 0x02,
  kShortAttribute = 0x04,
  kAttribute = 0x05,
  kDefaultNamespace = 0x08,
  kNamespace = 0x09,
  kAttributeWithLetter = 0x26,
  kLastAttribute = 0x3F,
  kShortElement = 0x40,
  kElement = 0x41,
  kElementWithLetter = 0x5E,
  kLastElement = 0x77,
  kZero = 0x80,
  kOne = 0x82,
  kFalse = 0x84,
  kTrue = 0x86,
  kInt8 = 0x88,
  kInt16 = 0x8A,
  kInt32 = 0x8C,
  kInt64 = 0x8E,
  kFloat = 0x90,
  kDouble = 0x92,
  kDecimal = 0x94,
  kDateTime = 0x96,
  kChars8 = 0x98,
  kChars16 = 0x9A,
  kChars32 = 0x9C,
  kBytes8 = 0x9E,
  kBytes16 = 0xA0,
  kBytes32 = 0xA2,
  kStartList = 0xA4,
  kEndList = 0xA6,
  kEmpty = 0xA8,
  kUniqueId = 0xAC,
  kTimeSpan = 0xAE,
  kUuid = 0xB0,
  kUInt64 = 0xB2,
  kBool = 0xB4,
  kUnicode8 = 0xB6,
  kUnicode16 = 0xB8,
  kUnicode32 = 0xBA,
};
constexpr uint8_t kEndsElement = 1;

class Reader {
 public:
  explicit Reader(std::string_view bytes) : left_(bytes) {}

  XmlElement Document() {
    uint8_t record = Number<uint8_t>();
    for (; record == kComment; record = Number<uint8_t>()) String();
    XmlElement root = Element(record, 0);
    if (!left_.empty()) throw DataError("expected the end of the document, found more");
    return root;
  }

 private:
  using Spaces = std::map<std::string, std::string, std::less<>>;  // by their prefix

  std::string_view Take(size_t count) {
    if (count > left_.size()) throw DataError(Join("expected ", count, " bytes, found ", left_.size()));
    const std::string_view taken = left_.substr(0, count);
    left_.remove_prefix(count);
    return taken;
  }
  template <class T>
  T Number() {
    T value;
    std::memcpy(&value, Take(sizeof value).data(), sizeof value);
    return value;
  }
  std::string_view String() {  // its length comes in groups of seven bits, the lowest first
    constexpr int kMostBits = 31;
    uint64_t length = 0;
    for (int shift = 0;; shift += 7) {
      const uint8_t group = Number<uint8_t>();
      length |= uint64_t(group & 0x7F) << shift;
      if (shift > kMostBits || length >> kMostBits) throw DataError("a text is too long");
      if (group < 0x80) return Take(length);
    }
  }

  XmlElement Element(uint8_t record, int depth) {
    constexpr int kDeepest = 32;
    if (depth > kDeepest) throw DataError("the document is nested too deeply");
    std::string prefix;
    if (record == kElement) prefix = String();
    else if (record >= kElementWithLetter && record <= kLastElement)
      prefix = char('a' + record - kElementWithLetter);
    else if (record != kShortElement)
      throw DataError(Join("expected an element, found record ", int(record)));
    XmlElement element{.name = std::string(String())};
    const Spaces around = spaces_;
    while (!left_.empty() && uint8_t(left_[0]) >= kShortAttribute && uint8_t(left_[0]) <= kLastAttribute)
      Attribute(element);
    element.space = spaces_[prefix];
    Content(element, depth);
    spaces_ = around;
    return element;
  }

  void Attribute(XmlElement& element) {
    const uint8_t record = Number<uint8_t>();
    if (record == kDefaultNamespace || record == kNamespace) {
      const std::string prefix(record == kNamespace ? String() : "");
      spaces_[prefix] = String();
      return;
    }
    if (record == kAttribute) String();
    else if (record < kAttributeWithLetter && record != kShortAttribute)
      throw DataError("the document refers to a dictionary");
    const std::string_view name = String();
    const std::string value = Text(Number<uint8_t>());
    if (name == "nil") element.isNil = value == "true" || value == "1";
  }

  void Content(XmlElement& element, int depth) {
    for (;;) {
      uint8_t record = Number<uint8_t>();
      if (record == kEndElement) return;
      if (record == kComment) {
        String();
      } else if (record < kZero) {
        element.children.push_back(Element(record, depth + 1));
      } else {
        element.text += record == kStartList ? List(record) : Text(record & ~kEndsElement);
        if (record & kEndsElement) return;
      }
    }
  }

  std::string Text(uint8_t kind) {
    switch (kind) {
      case kZero:
        return "0";
      case kOne:
        return "1";
      case kFalse:
        return "false";
      case kTrue:
        return "true";
      case kBool:
        return Number<uint8_t>() ? "true" : "false";
      case kInt8:
        return Join(int(Number<int8_t>()));
      case kInt16:
        return Join(Number<int16_t>());
      case kInt32:
        return Join(Number<int32_t>());
      case kInt64:
        return Join(Number<int64_t>());
      case kUInt64:
        return Join(Number<uint64_t>());
      case kFloat:
        return Join(Number<float>());
      case kDouble:
        return Join(Number<double>());
      case kEmpty:
        return "";
      case kChars8:
        return std::string(Take(Number<uint8_t>()));
      case kChars16:
        return std::string(Take(Number<uint16_t>()));
      case kChars32:
        return std::string(Take(Number<uint32_t>()));
      case kUnicode8:
        return FromUtf16(Take(Number<uint8_t>()));
      case kUnicode16:
        return FromUtf16(Take(Number<uint16_t>()));
      case kUnicode32:
        return FromUtf16(Take(Number<uint32_t>()));
      case kBytes8:
        return framework::Base64Of(Take(Number<uint8_t>()));
      case kBytes16:
        return framework::Base64Of(Take(Number<uint16_t>()));
      case kBytes32:
        return framework::Base64Of(Take(Number<uint32_t>()));
      // Nothing in the game's records is of these kinds, so they are only passed over.
      case kDateTime:
      case kTimeSpan:
        return Take(8), "";
      case kDecimal:
      case kUniqueId:
      case kUuid:
        return Take(16), "";
      default:
        throw DataError(Join("expected a text, found record ", int(kind)));
    }
  }

  // Texts with blanks between them. `record` becomes the one that ends the list.
  std::string List(uint8_t& record) {
    std::string list;
    while (((record = Number<uint8_t>()) & ~kEndsElement) != kEndList)
      list += (list.empty() ? "" : " ") + Text(record);
    return list;
  }

  static std::string FromUtf16(std::string_view bytes) {
    std::string text;
    char32_t high = 0;
    for (size_t i = 0; i + 1 < bytes.size(); i += 2) {
      char32_t unit = uint8_t(bytes[i]) | uint8_t(bytes[i + 1]) << 8;
      if ((unit & 0xFC00) == 0xD800) {
        high = unit;
        continue;
      }
      if ((unit & 0xFC00) == 0xDC00) unit = 0x10000 + ((high & 0x3FF) << 10) + (unit & 0x3FF);
      AppendUtf8(text, unit);
    }
    return text;
  }
  static void AppendUtf8(std::string& text, char32_t sign) {
    const int more = sign < 0x80 ? 0 : sign < 0x800 ? 1 : sign < 0x10000 ? 2 : 3;
    constexpr uint8_t kFirst[] = {0, 0xC0, 0xE0, 0xF0};
    text += char(kFirst[more] | sign >> 6 * more);
    for (int i = more - 1; i >= 0; --i) text += char(0x80 | (sign >> 6 * i & 0x3F));
  }

  std::string_view left_;
  Spaces spaces_;
};

class Writer {
 public:
  std::string Document(const XmlElement& root) {
    prefixes_ = {{root.space, 0}};
    Head(root);
    Byte(kDefaultNamespace);
    String(root.space);
    Namespace('i', kInstance);
    Rest(root);
    return std::move(bytes_);
  }

 private:
  void Byte(int value) { bytes_ += char(value); }
  void String(std::string_view text) {
    size_t length = text.size();
    for (; length >= 0x80; length >>= 7) Byte(int(length & 0x7F) | 0x80);
    Byte(int(length));
    bytes_ += text;
  }
  void Namespace(char prefix, std::string_view space) {
    Byte(kNamespace);
    String(std::string_view(&prefix, 1));
    String(space);
  }

  void Head(const XmlElement& element) {
    const char prefix = prefixes_.at(element.space);
    Byte(prefix ? kElementWithLetter + prefix - 'a' : kShortElement);
    String(element.name);
  }

  void Rest(const XmlElement& element) {
    if (element.isNil) {
      Byte(kAttributeWithLetter + 'i' - 'a');
      String("nil");
      Byte(kTrue);
    }
    const std::map<std::string, char> around = prefixes_;
    for (const XmlElement& child : element.children) {
      if (!prefixes_.contains(child.space)) {
        const char prefix = char('a' + prefixes_.size() - 1);
        prefixes_[child.space] = prefix;
        Namespace(prefix, child.space);
      }
    }
    for (const XmlElement& child : element.children) {
      Head(child);
      Rest(child);
    }
    prefixes_ = around;
    if (!element.text.empty()) Text(element.text);
    else Byte(kEndElement);
  }

  void Text(const std::string& text) {
    const int size = text.size() < 0x100 ? 1 : text.size() < 0x10000 ? 2 : 4;
    Byte((size == 1 ? kChars8 : size == 2 ? kChars16 : kChars32) | kEndsElement);
    for (int i = 0; i < size; ++i) Byte(int(text.size() >> 8 * i));
    bytes_ += text;
  }

  std::string bytes_;
  std::map<std::string, char>
      prefixes_;  // of the namespaces that are in use; 0: the root's, which needs none
};

}  // namespace

const XmlElement* XmlElement::Find(std::string_view space, std::string_view name) const {
  const auto found = std::ranges::find_if(
      children, [&](const XmlElement& child) { return child.name == name && child.space == space; });
  return found == children.end() ? nullptr : &*found;
}

std::string WriteBinaryXml(const XmlElement& root) { return Writer().Document(root); }
XmlElement ReadBinaryXml(std::string_view bytes) { return Reader(bytes).Document(); }

}  // namespace zorvane
