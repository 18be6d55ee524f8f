#include "engine/assets/asset_index.hpp"

#include "engine/assets/asset_handle.hpp"
#include "engine/assets/template.hpp"
#include "engine/data/counterparts.hpp"
#include "engine/data/types.hpp"

AssetEntry& AssetIndex::Add(AssetInfo info) {
  auto& entry = *_all.emplace_back(std::make_unique<AssetEntry>(std::move(info)));
  entry.Order = _all.size() - 1;
  auto addKey = [&](const std::string& key) {
    auto& all = _byKey[key];
    if (all.empty() || all.back() != &entry) all.push_back(&entry);
  };
  addKey(entry.Address);
  addKey(entry.Id.ToString());
  for (auto& label : entry.Labels) addKey(label);
  return entry;
}

const std::vector<AssetEntry*>& AssetIndex::Find(std::string_view key) const {
  static const std::vector<AssetEntry*> none;
  auto found = _byKey.find(key);
  return found == _byKey.end() ? none : found->second;
}

AssetEntry* AssetIndex::EntryOf(const Asset& asset) const {
  for (auto* entry : Find(asset.Address()))
    if (entry->Object.Get() == &asset) return entry;
  return nullptr;
}

AssetEntry* AssetIndex::AddStandIn(std::string_view key, const TypeInfo& wanted) {
  if (!wanted.Asset || !wanted.Asset->StandIn) return nullptr;
  std::string name(key);
  auto& entry = Add({.Address = name, .Name = name, .Type = std::string(wanted.Name), .Id = Guid::FromText(key)});
  entry.Object = wanted.Asset->StandIn(key);
  Identify(*entry.Object, name, name, entry.Id);
  return &entry;
}

void AssetIndex::Identify(Asset& asset, std::string name, std::string address, const Guid& id) {
  asset._name = std::move(name);
  asset._address = std::move(address);
  asset._id = id;
}

void AssetIndex::Clear() {
  for (auto& entry : _all) {
    if (entry->Load) entry->Load->Entry = nullptr;
    if (!entry->Object) continue;
    if (auto model = entry->Object.As<Template>()) model->DestroyTree();
    for (auto& field : entry->Object->DescribedFields().All)
      VisitReferences(field.In(entry->Object.Get()), *field.Ops, [](void* reference, const ValueOps& type) {
        if (type.Hold) type.Hold(reference, {}, nullptr);
      });
    entry->Object->Die();
  }
  _byKey.clear();
  _all.clear();
}

int AssetInfo::Loads() const {
  auto* load = static_cast<const AssetEntry*>(this)->Load;
  return load ? int(load->Holders) : 0;
}
