/*
 * Keeps the registered classes in one list sorted by name, so that lookups and new entries can
 * find their place by binary search.
 */
#include "engine/data/types.hpp"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace {
std::vector<const TypeInfo*>& Types() {
  // Made on first use, because static TypeInfo objects in other files may register before this
  // file's statics exist; it is deliberately not destroyed at exit.
  static auto& all = *new std::vector<const TypeInfo*>;
  return all;
}
auto PlaceOf(std::string_view name) { return std::ranges::lower_bound(Types(), name, {}, &TypeInfo::Name); }
}  // namespace

REGISTER_TYPE(Entity);

const std::vector<const TypeInfo*>& TypeInfo::All() { return Types(); }

const TypeInfo* TypeInfo::Find(std::string_view name) {
  auto place = PlaceOf(name);
  return place != Types().end() && (*place)->Name == name ? *place : nullptr;
}

void TypeInfo::Register(const TypeInfo*& slot) {
  if (Find(Name)) throw std::logic_error("two classes are registered as " + std::string(Name));
  Types().insert(PlaceOf(Name), this);
  slot = this;
}
