// Which other assets each asset and each scene refers to.
#pragma once
#include <map>
#include <set>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/asset_index.hpp"

class JsonNode;

class ContentLeads {
 public:
  struct Lead {
    const AssetInfo* To;
    std::string_view Class, Field;  // of the reference; empty for a template that is copied
    bool OnlyAsks = false;          // the field refers to a const asset: it may ask for an item, but can't give it
  };
  const std::vector<Lead>& Of(const AssetInfo& asset) const;
  const std::set<std::string_view>& ClassesIn(const AssetInfo& asset) const;  // its own, and those of its components

  using Guids = std::map<Guid, const AssetInfo*>;  // each with the asset that has it
  const Guids& GuidsOf(std::string_view ofClass) const;

  using Texts = std::map<std::string, const AssetInfo*>;
  const Texts& TextsOf(const std::string& field) const;  // all values of a text field: "SpawnOverride.name"

  ContentLeads();  // knows the assets that are loaded now
  void NoteFields(const AssetInfo& from, std::string_view owner, void* object, const FieldTable& fields);
  void NoteCopies(const AssetInfo& from, JsonNode record);

 private:
  const AssetInfo* Named(void* value, const ValueOps& type) const;
  void NoteText(const AssetInfo& from, std::string_view owner, const FieldTable::Field& field, const void* object);
  void NoteValue(const AssetInfo& from, Lead lead, void* value, const ValueOps& type);

  std::unordered_map<uint64_t, const AssetInfo*> _byObject;
  std::unordered_map<const AssetInfo*, std::vector<Lead>> _leads;
  std::unordered_map<const AssetInfo*, std::set<std::string_view>> _classes;
  std::unordered_map<std::string_view, Guids> _guids;
  std::unordered_map<std::string, Texts> _texts;
};
