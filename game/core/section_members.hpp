// What all sections of one class have in common: the keys of their members.
#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "game/core/tree_element.hpp"

// All sections of one class have the same members at the same offsets, so they share one list. The lists form a tree:
// while a section is constructed, each new member moves it from its present list to the one that also has this member.
// The first section of a class creates these lists, and later ones reuse them.
class SectionMembers {
 public:
  struct Member {
    std::string_view Key;
    uint32_t Distance;  // in bytes from the start of the section
    TreeElementKind Kind;
  };
  static const SectionMembers None;

  const std::vector<Member>& All() const { return _all; }
  int Find(const SoughtKey& key) const;  // -1 if there is none

  // Returns the list that also has this member. Throws std::invalid_argument if its key is taken.
  const SectionMembers* With(const Member& member) const {
    return _last && IsSame(_last->_all.back(), member) ? _last : FindWith(member);
  }

 private:
  static bool IsSame(const Member& a, const Member& b) {
    return a.Key.data() == b.Key.data() && a.Distance == b.Distance;
  }
  const SectionMembers* FindWith(const Member& member) const;

  std::vector<Member> _all;
  std::vector<int16_t> _index;  // by the lower bits of the key's hash
  mutable std::vector<std::unique_ptr<SectionMembers>> _longer;
  mutable const SectionMembers* _last = nullptr;  // cache: the list that was looked up last
};
