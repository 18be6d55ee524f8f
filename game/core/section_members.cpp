/*
 * Finds members by key in an open-addressing hash table, and grows the tree of lists by one member
 * at a time. A list in the tree keeps its members and its address; only its links to longer lists
 * change.
 */
#include "game/core/section_members.hpp"

[[clang::no_destroy]] constinit const SectionMembers SectionMembers::None;

int SectionMembers::Find(const SoughtKey& key) const {
  // An empty list has no table, so the mask below would wrap around.
  if (_all.empty()) return -1;
  // The table is at most half full, so the search meets the key or an empty slot, -1.
  for (size_t i = key.Hash;; ++i) {
    const int member = _index[i & (_index.size() - 1)];
    if (member < 0 || _all[size_t(member)].Key == key.Text) return member;
  }
}

const SectionMembers* SectionMembers::FindWith(const Member& member) const {
  for (auto& longer : _longer)
    if (IsSame(longer->_all.back(), member)) return _last = longer.get();
  if (Find(member.Key) >= 0) throw std::invalid_argument(fmt::format("two members have the key \"{}\"", member.Key));

  auto longer = std::make_unique<SectionMembers>();
  longer->_all = _all;
  longer->_all.push_back(member);
  // Three members get bit_ceil(6) = 8 slots.
  longer->_index.assign(std::bit_ceil(longer->_all.size() * 2), -1);
  for (size_t number = 0; number < longer->_all.size(); ++number) {
    size_t i = SoughtKey(longer->_all[number].Key).Hash;
    while (longer->_index[i & (longer->_index.size() - 1)] >= 0) ++i;
    longer->_index[i & (longer->_index.size() - 1)] = int16_t(number);
  }
  return _last = _longer.emplace_back(std::move(longer)).get();
}
