#include "engine/data/counterparts.hpp"

#include <cstring>

void Counterparts::Place(const Pair& pair) {
  const size_t mask = _places.size() - 1;
  size_t i = uint32_t(pair.Original) & mask;  // a good hash, since ids of one tree are mostly consecutive
  while (_places[i].Original) i = (i + 1) & mask;
  _places[i] = pair;
}

void Counterparts::Add(const Entity& original, const Entity& copy) {
  if (++_count * 2 > _places.size()) {
    auto old = std::exchange(_places, std::vector<Pair>(_places.empty() ? 64 : _places.size() * 2));
    for (auto& pair : old)
      if (pair.Original) Place(pair);
  }
  Place({original.Id(), copy.Id(), &copy, uintptr_t(&copy) - uintptr_t(&original)});
}

const Counterparts::Pair* Counterparts::Find(uint64_t original) const {
  if (_places.empty() || !original) return nullptr;
  const size_t mask = _places.size() - 1;
  for (size_t i = uint32_t(original) & mask; _places[i].Original; i = (i + 1) & mask)
    if (_places[i].Original == original) return &_places[i];
  return nullptr;
}

const Entity* Counterparts::Of(const Entity& original) const {
  auto* pair = Find(original.Id());
  return pair ? pair->Where : nullptr;
}

void Counterparts::Translate(AnyRef& reference) const {
  auto* pair = Find(reference.Id);
  if (!pair) return;
  reference.Address += pair->Distance;
  reference.Id = pair->Copy;
}

void CopyFields(void* to, const void* from, const FieldTable& fields, const Counterparts& copies) {
  for (auto& field : fields.All)
    if (field.Plain)
      std::memcpy(field.In(to), field.In(from), field.Ops->Size);
    else
      CopyValue(field.In(to), field.In(from), *field.Ops, copies);
}

void CopyValue(void* to, const void* from, const ValueOps& type, const Counterparts& copies) {
  if (type.Plain) {
    std::memcpy(to, from, type.Size);
    return;
  }
  if (type.Assign) {
    type.Assign(to, from);
    return;
  }
  if (type.Describe) {
    CopyFields(to, from, type.FieldsOf(from), copies);
    return;
  }
  if (type.Kind == ValueKind::Reference) {
    AnyRef reference;
    std::memcpy(&reference, from, sizeof reference);
    copies.Translate(reference);
    std::memcpy(to, &reference, sizeof reference);
    return;
  }
  auto source = type.Items(const_cast<void*>(from));  // Items only reads it
  type.Renew(to, source.Count);
  auto target = type.Items(to);
  const size_t size = type.Element->Size;
  if (type.Element->Plain && source.Count) {
    std::memcpy(target.First, source.First, source.Count * size);
    return;
  }
  for (size_t i = 0; i < source.Count; ++i)
    CopyValue(target.First + i * size, source.First + i * size, *type.Element, copies);
}

void VisitReferences(void* value, const ValueOps& type, FunctionRef<void(void*, const ValueOps&)> visit) {
  if (type.Kind == ValueKind::Reference) {
    visit(value, type);
    return;
  }
  if (type.Describe)
    for (auto& field : type.FieldsOf(value).All) VisitReferences(field.In(value), *field.Ops, visit);
  else if (type.Items) {
    auto items = type.Items(value);
    for (size_t i = 0; i < items.Count; ++i)
      VisitReferences(items.First + i * type.Element->Size, *type.Element, visit);
  }
}
