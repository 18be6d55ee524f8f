#include "engine/assets/content_leads.hpp"

#include <fmt/format.h>

#include <cstring>

#include "engine/assets/asset_ref.hpp"
#include "engine/data/json_node.hpp"

static const AssetInfo* AssetCalled(std::string_view name) {
  for (const AssetInfo* asset : Detail::Index().Find(name))  // finds by label, too
    if (asset->Address == name || asset->Name == name) return asset;
  return nullptr;
}

ContentLeads::ContentLeads() {
  for (auto& entry : Assets::All())
    if (entry->Object) _byObject.emplace(entry->Object->Id(), entry.get());
}

template <class K, class T> static const T& FoundIn(const std::unordered_map<K, T>& all, K key) {
  static const T None;
  const auto found = all.find(key);
  return found == all.end() ? None : found->second;
}

const std::vector<ContentLeads::Lead>& ContentLeads::Of(const AssetInfo& asset) const {
  return FoundIn(_leads, &asset);
}
const std::set<std::string_view>& ContentLeads::ClassesIn(const AssetInfo& asset) const {
  return FoundIn(_classes, &asset);
}
const ContentLeads::Guids& ContentLeads::GuidsOf(std::string_view ofClass) const { return FoundIn(_guids, ofClass); }
const ContentLeads::Texts& ContentLeads::TextsOf(const std::string& field) const { return FoundIn(_texts, field); }

void ContentLeads::NoteFields(const AssetInfo& from, std::string_view owner, void* object, const FieldTable& fields) {
  _classes[&from].insert(owner);
  for (auto& field : fields.All)
    if (field.Ops == &TypeOf<Guid>())
      if (const Guid guid = *static_cast<const Guid*>(field.In(object))) _guids[owner].emplace(guid, &from);

  for (auto& field : fields.All) {
    NoteText(from, owner, field, object);
    NoteValue(from, {nullptr, owner, field.Name}, field.In(object), *field.Ops);
  }
}

void ContentLeads::NoteText(const AssetInfo& from, std::string_view owner, const FieldTable::Field& field,
                            const void* object) {
  if (field.Ops == &TypeOf<std::string>())
    _texts[fmt::format("{}.{}", owner, field.Name)].emplace(*static_cast<const std::string*>(field.In(object)), &from);
}

void ContentLeads::NoteValue(const AssetInfo& from, Lead lead, void* value, const ValueOps& type) {
  lead.To = Named(value, type);
  lead.OnlyAsks = type.Kind == ValueKind::Reference && type.Name.starts_with("const ");
  if (lead.To) _leads[&from].push_back(lead);
  if (type.Describe) {
    for (auto& field : type.FieldsOf(value).All) {
      NoteText(from, type.Name, field, value);
      NoteValue(from, lead, field.In(value), *field.Ops);
    }
  } else if (type.Items) {
    const auto items = type.Items(value);
    for (size_t i = 0; i < items.Count; ++i) NoteValue(from, lead, items.First + i * type.Element->Size, *type.Element);
  }
}

const AssetInfo* ContentLeads::Named(void* value, const ValueOps& type) const {
  if (type.Kind == ValueKind::Reference) {
    AnyRef reference;
    std::memcpy(&reference, value, sizeof reference);
    const auto found = _byObject.find(reference.Id);
    return found == _byObject.end() ? nullptr : found->second;
  }
  if (type.Name.starts_with("AssetRef<")) return AssetCalled(static_cast<const AssetKey*>(value)->Key());
  if (&type == &TypeOf<std::string>()) return AssetCalled(*static_cast<const std::string*>(value));
  return nullptr;
}

void ContentLeads::NoteCopies(const AssetInfo& from, JsonNode record) {
  record.Items([&](JsonNode item) { NoteCopies(from, item); });
  record.Members([&](std::string_view name, JsonNode value) {
    const auto address = name == "template" ? value.Text() : std::nullopt;
    if (const AssetInfo* copied = address ? AssetCalled(*address) : nullptr) _leads[&from].push_back({copied, {}, {}});
    NoteCopies(from, value);
  });
}
