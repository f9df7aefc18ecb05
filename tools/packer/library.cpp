#include "tools/packer/library.h"

#include <algorithm>

namespace packer {

using engine::Join;

namespace {
constexpr std::string_view kCommon = "common/";
}

Library::Library(const Content& own, const Content& common, Mistakes& mistakes)
    : own_(own), common_(common), mistakes_(mistakes) {}

std::optional<Library::Found> Library::Find(std::string_view name, const Content* seenFrom) const {
  if (seenFrom != &common_) {
    if (const Source* source = own_.Find(name)) return Found{source, "@" + source->name};
    if (!LowerCase(name).starts_with(kCommon)) return std::nullopt;
  }
  if (LowerCase(name).starts_with(kCommon)) name.remove_prefix(kCommon.size());
  const Source* source = common_.Find(name);
  if (!source) return std::nullopt;
  return Found{source, Join(&own_ == &common_ ? "@" : "@common/", source->name)};
}

std::vector<std::string> Library::NamesSeenFrom(const Content* content) const {
  if (content == &common_) return common_.Names();
  std::vector<std::string> names = own_.Names();
  for (const std::string& name : common_.Names()) names.push_back(Join(kCommon, name));
  return names;
}

bool Library::IsShared(const Source& source) const {
  return &own_ != &common_ && common_.Find(source.name) == &source;
}

const Value& Library::TemplateSource(const Source& source) {
  std::unique_ptr<Value>& value = sources_[&source];
  if (!value) {
    value = std::make_unique<Value>(ReadYaml(source.file, IsShared(source) ? &common_ : &own_, mistakes_));
  }
  return *value;
}

const Value* Library::FindTemplate(const Value& name) {
  std::optional<Found> found = Find(name.text, name.content);
  if (found && found->source->kind == Source::Kind::kObject) return &TemplateSource(*found->source);
  mistakes_.Add(name.place, Join("expected a template, found ", name.Shown(),
                                 found ? ", which is none" : Hint(name.text, NamesSeenFrom(name.content))));
  return nullptr;
}

Node& Library::TemplateTree(const Source& source) {
  std::unique_ptr<Node>& tree = trees_[&source];
  if (!tree) tree = TreeBuilder(*this, mistakes_).BuildTemplate(source.name, TemplateSource(source));
  return *tree;
}

void Library::Borrow(const Source& source) {
  if (std::find(borrowed_.begin(), borrowed_.end(), &source) == borrowed_.end()) borrowed_.push_back(&source);
}

}  // namespace packer
