// Turns trees of objects, and other written data, into the packed form: every value checked against its
// field, every reference followed and written in the one form that the stage reads.
#pragma once

#include "tools/packer/colors.h"
#include "tools/packer/library.h"
#include "tools/packer/tree.h"

namespace packer {

class Writer {
 public:
  Writer(Library& library, const Colors& colors, Mistakes& mistakes)
      : library_(library), colors_(colors), mistakes_(mistakes) {}

  Data Scene(const std::vector<std::unique_ptr<Node>>& roots);
  Data Template(Node& root);
  Data AnimationClip(const Value& source);

 private:
  using Kind = engine::ValueKind;
  Data Object(Node& node, bool isOnRect);
  void AddRect(Data& object, const Node& node);
  engine::Vec2 NaturalSize(const Data& components) const;

  // `from`: the object that relative references are seen from; `owner`: the one that holds the value.
  Data Encode(const Kind& kind, const Value& value, Node* from, Node* owner);
  Data EncodeRecord(const Kind& kind, const Value& value, Node* from, Node* owner);
  Data EncodeColors(const Value& value);
  std::string EncodeText(const Value& value);
  Data EncodeReference(const std::type_info& wanted, const Value& value, const std::string& text, Node* from,
                       Node* owner);
  Data EncodeCall(const Value& value, Node* from, Node* owner);
  std::optional<std::string> EncodeConstant(const Kind& kind, const Value& value, const std::string& text,
                                            Node* from, Node* owner);
  bool Check(const Kind& kind, const Data& data, const Value& value);

  Node* FindNode(std::string_view path, Node* from, std::string* missing = nullptr) const;
  std::string PathTo(const Node* target, const Node* owner) const;

  Library& library_;
  const Colors& colors_;
  Mistakes& mistakes_;
  const std::vector<std::unique_ptr<Node>>* roots_ = nullptr;  // of the scene that is being written
};

std::string Named(const std::type_info& wanted);  // "a duel.Bell", for messages

}  // namespace packer
