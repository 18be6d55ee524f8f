/*
 * Fills references that records left out by looking for objects with the field's name. The public
 * Bind sorts the noted components from the innermost outwards and passes their unmentioned fields
 * to the private one, which asks Find for an object below the component. Find marks its choice in
 * _taken, so the order of the components decides who gets which object when several match.
 */
#include "engine/assets/name_binding.hpp"

#include <fmt/format.h>

#include <cstring>

#include "engine/data/types.hpp"
#include "engine/scene/scene.hpp"

namespace {
int DepthOf(const Ref<Component>& part) {
  int depth = 0;
  // Null gives 0, a component of the topmost object 1, and each further parent adds one.
  for (const Transform* at = part ? &part->Tf() : nullptr; at; at = at->Parent()) ++depth;
  return depth;
}

bool AreAlike(std::string_view a, std::string_view b) {  // true for "closeButton" and "Close Button"
  auto next = [](std::string_view text, size_t& at) -> char {
    while (at < text.size() && (text[at] == ' ' || text[at] == '-' || text[at] == '_')) ++at;
    // The cast keeps negative chars from std::tolower, for which they are undefined.
    return at < text.size() ? char(std::tolower(uint8_t(text[at++]))) : '\0';
  };
  for (size_t i = 0, k = 0;;) {
    const char left = next(a, i), right = next(b, k);
    if (left != right) return false;
    if (!left) return true;
  }
}

AnyRef PartOf(SceneObject& object, const TypeInfo& wanted) {
  if (void* as = wanted.Cast(&object)) return {uintptr_t(as), object.Id()};
  for (Component* component : object.Components())
    if (void* as = wanted.Cast(component)) return {uintptr_t(as), component->Id()};
  return {};
}
}  // namespace

void NameBinding::Bind(DataReader& reader) {
  auto parts = std::exchange(_parts, {});
  std::vector<std::pair<int, size_t>> order;
  // The depth is negated so that a rising sort puts the deepest first, and the index keeps equals
  // in the order of Add: depths 1, 3, 3 become (-3, 1), (-3, 2), (-1, 0).
  for (size_t i = 0; i < parts.size(); ++i) order.emplace_back(-DepthOf(parts[i].What), i);
  std::ranges::sort(order);
  for (auto& [depth, index] : order) {
    auto& [part, record] = parts[index];
    if (!part) continue;
    std::string place = part->Object().Path() + " " + std::string(part->Class().Name);
    DataReader::Step step(reader, place);
    for (auto& field : part->DescribedFields().All)
      if (!record[field.Name]) Bind(*part, field, reader);
  }
  _taken.clear();
}

void NameBinding::Bind(Component& part, const FieldTable::Field& field, DataReader& reader) {
  const bool isList = field.Ops->Kind == ValueKind::List;
  const ValueOps& type = isList ? *field.Ops->Element : *field.Ops;
  // Fields that aren't references, or that hold their target, are left alone.
  const TypeInfo* wanted = type.Kind == ValueKind::Reference && !type.Hold ? *type.Target : nullptr;
  if (!wanted) return;
  if (isList) {
    const AnyRef holder = Find(part.Object(), field.Name, *TypeInfo::Find("SceneObject"));
    if (!holder.Id || field.Ops->Items(field.In(&part)).Count) return;
    std::vector<AnyRef> all;
    for (Transform* child : reinterpret_cast<SceneObject*>(holder.Address)->Tf().Children())
      if (AnyRef found = PartOf(child->Object(), *wanted); found.Id) all.push_back(found);
    field.Ops->Renew(field.In(&part), all.size());
    // Copying bytes requires that a Ref has the layout of an AnyRef, as do the other copies below.
    if (!all.empty()) std::memcpy(field.Ops->Items(field.In(&part)).First, all.data(), all.size() * sizeof(AnyRef));
    return;
  }
  AnyRef found;
  std::memcpy(&found, field.In(&part), sizeof found);
  if (found.Id) return;
  found = Find(part.Object(), field.Name, *wanted);
  if (!found.Id && field.Missing == Fill::Required) {
    DataReader::Step step(reader, field.Name);
    reader.Problem("is missing");
    const ComponentClass& transform = part.Tf().Class();
    auto scene = part.Object().InScene();
    SceneObject& standIn = scene ? scene->Create(std::string(field.Name), transform, &part.Tf(), true)
                                 : SceneObject::MakeTemplate(std::string(field.Name), transform, &part.Object());
    // The new object has its transform already, so only another kind of component is added.
    if (wanted->Component && !wanted->IsTransform) standIn.Add(*wanted->Component);
    found = PartOf(standIn, *wanted);
  }
  std::memcpy(field.In(&part), &found, sizeof found);
}

AnyRef NameBinding::Find(const SceneObject& below, std::string_view name, const TypeInfo& wanted) {
  AnyRef first, free;
  auto search = [&](this auto& self, const SceneObject& object) -> void {
    for (Transform* child : object.Tf().Children()) {
      if (free.Id) return;
      if (AreAlike(child->Object().Name, name))
        if (AnyRef found = PartOf(child->Object(), wanted); found.Id) {
          if (!first.Id) first = found;
          if (!_taken.contains(found.Id)) free = found;
        }
      if (!free.Id) self(child->Object());
    }
  };
  search(below);
  // With two matching objects A and B and three components, the first gets A, the second B, and
  // the third finds none free and shares A.
  const AnyRef& chosen = free.Id ? free : first;
  if (chosen.Id) _taken.insert(chosen.Id);
  return chosen;
}
