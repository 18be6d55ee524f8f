/*
 * Decides which scenes belong to a pack by comparing their addresses and labels with the pack's
 * patterns. Holds and Validate share IsMeant, so a pattern means the same in both.
 */
#include "game/content/packs/content_pack.hpp"

#include "engine/assets/assets.hpp"
#include "engine/data/checker.hpp"

REGISTER_TYPE(ContentPack);

// Only a star at the end is special: "Crypt-*" matches "Crypt-1" but not "Crypt", and "*" alone
// matches everything.
static bool IsMeant(std::string_view pattern, std::string_view address) {
  if (!pattern.ends_with('*')) return pattern == address;
  pattern.remove_suffix(1);
  return address.starts_with(pattern);
}

// A scene also belongs by label: "with:Crypt-1" is compared as "Crypt-1", so it matches the
// pattern "Crypt-*".
bool ContentPack::Holds(const AssetInfo& scene) const {
  constexpr std::string_view With = "with:";
  return std::ranges::any_of(_scenes, [&](const std::string& pattern) {
    return IsMeant(pattern, scene.Address) || std::ranges::any_of(scene.Labels, [&](std::string_view label) {
             return label.starts_with(With) && IsMeant(pattern, label.substr(With.size()));
           });
  });
}

bool ContentPack::IsNeededBy(const std::string& key) const {
  return std::ranges::find(_neededBy, key) != _neededBy.end();
}

std::vector<Ptr<ContentPack>> ContentPack::All() {
  std::vector<Ptr<ContentPack>> packs;
  for (const auto& entry : Assets::All())
    if (auto pack = entry->Object.As<ContentPack>()) packs.push_back(pack);
  return packs;
}

void ContentPack::Describe(Fields& f) {
  f("id", _id, Fill::Required);
  f("kind", _kind);
  f("downloadOrder", _downloadOrder);
  f("displayName", _displayName);
  f("scenes", _scenes);
  f("neededBy", _neededBy);
}

void ContentPack::Validate(Checker& check) const {
  for (const std::string& pattern : _scenes) {
    // Labels don't count here: each pattern must match the address of at least one scene.
    const bool isThere = std::ranges::any_of(
        Assets::All(), [&](const auto& entry) { return entry->Type == "Scene" && IsMeant(pattern, entry->Address); });
    if (!isThere) check.Problem(fmt::format("has no scene \"{}\"", pattern));
  }
}
