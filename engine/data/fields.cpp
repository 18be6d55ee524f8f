/*
 * Builds the field table of a class by running its Describe on one object and keeping each
 * member's offset from that object's start, then publishes the table through an atomic slot shared
 * by all threads.
 */
#include "engine/data/fields.hpp"

#include <cassert>
#include <stdexcept>

#include "engine/core/ref.hpp"

static_assert(sizeof(Ref<Entity>) == sizeof(AnyRef) && std::is_trivially_copyable_v<Ref<Entity>>);

void Fields::Add(std::string_view name, const void* field, const ValueOps& ops, Fill missing) {
  auto offset = static_cast<const std::byte*>(field) - static_cast<const std::byte*>(_object);
  // The offset must lie between 0 and 1048576; a temporary on the stack would normally fall
  // outside.
  if (offset < 0 || offset > 1 << 20)
    throw std::logic_error(std::string(name) + " is no member of the described object");
  for (auto& other : _table.All)
    if (other.Name == name) throw std::logic_error("two fields are called " + std::string(name));
  _table.All.push_back({name, &ops, uint32_t(offset), missing, ops.Plain});
}

const FieldTable& FieldTable::Of(Slot& slot, const void* object, void (*describe)(const void*, Fields&)) {
  if (auto* known = slot.Table.load(std::memory_order_acquire)) return *known;
  auto* made = new FieldTable;  // kept for ever, unless another thread was faster
  Fields fields(*made, object);
  describe(object, fields);
  made->All.shrink_to_fit();
  const FieldTable* other = nullptr;
  // If another thread published first, the exchange fails and puts that thread's table into
  // `other`.
  if (slot.Table.compare_exchange_strong(other, made)) return *made;
  delete made;
  return *other;
}
