// Copies the fields that a class describes. References to objects inside a copied tree are redirected to their copies;
// others stay as they are.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/entity.hpp"
#include "engine/core/function_ref.hpp"
#include "engine/data/fields.hpp"

class Counterparts {
 public:
  void Add(const Entity& original, const Entity& copy);  // both must have the same class
  const Entity* Of(const Entity& original) const;        // null if it has no copy
  void Translate(AnyRef& reference) const;

 private:
  struct Pair {
    uint64_t Original = 0, Copy = 0;
    const Entity* Where = nullptr;
    uintptr_t Distance = 0;
  };
  const Pair* Find(uint64_t original) const;
  void Place(const Pair& pair);
  std::vector<Pair> _places;  // a hash table; its size is a power of two
  size_t _count = 0;
};

void CopyFields(void* to, const void* from, const FieldTable& fields, const Counterparts& copies = {});
void CopyValue(void* to, const void* from, const ValueOps& type, const Counterparts& copies = {});

// Calls `visit` for every reference in a value, however deep in lists and records.
void VisitReferences(void* value, const ValueOps& type, FunctionRef<void(void* reference, const ValueOps& type)> visit);
