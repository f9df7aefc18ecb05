// What names of assets lead to, in a room's own content and in the one that all rooms share.
#pragma once

#include <map>
#include <memory>
#include <optional>

#include "tools/packer/content.h"
#include "tools/packer/tree.h"

namespace packer {

class Library : public Templates {
 public:
  // `common` is the same as `own` when the shared content itself is packed.
  Library(const Content& own, const Content& common, Mistakes& mistakes);

  struct Found {
    const Source* source;
    std::string reference;  // as the stage reads it: "@pictures/star", "@common/sounds/tap"
  };
  // A name as it is written in a file of the content `seenFrom`.
  std::optional<Found> Find(std::string_view name, const Content* seenFrom) const;
  std::vector<std::string> NamesSeenFrom(const Content* content) const;  // for hints

  const Value* FindTemplate(const Value& name) override;
  Node& TemplateTree(const Source& source);
  // Shared templates that the room's objects refer to. The room packs its own copy, in the colours of its
  // theme.
  const std::vector<const Source*>& Borrowed() const { return borrowed_; }
  void Borrow(const Source& source);
  bool IsShared(const Source& source) const;

 private:
  const Value& TemplateSource(const Source& source);
  const Content& own_;
  const Content& common_;
  Mistakes& mistakes_;
  std::map<const Source*, std::unique_ptr<Value>> sources_;
  std::map<const Source*, std::unique_ptr<Node>> trees_;
  std::vector<const Source*> borrowed_;
};

}  // namespace packer
