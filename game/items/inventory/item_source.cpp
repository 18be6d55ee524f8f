/*
 * Keeps a stack of origins and stamps items with the top one. A Scope pushes when it is made and
 * pops when disposed, and the pop takes the last entry whichever scope asks, so scopes must close
 * in reverse order. StampNew writes the tags that KindOf and DetailOf read back later.
 */
#include "game/items/inventory/item_source.hpp"

#include <vector>

#include "engine/core/enum_names.hpp"
#include "engine/core/start_up.hpp"
#include "game/items/views/i_inventory_item.hpp"

namespace {
struct Origin {
  std::string Kind, Detail;
};
std::vector<Origin> scopes;

std::string TagOf(Ref<StringTags> tags, InventoryItemTags tag) {
  const auto* value = tags ? tags->TryGetItem(EnumName(tag)) : nullptr;
  return value ? value->Value() : std::string();
}
}  // namespace

START_UP(ResetStatics, [] { scopes.clear(); });

ItemSource::Scope::Scope(std::string_view kind, std::string_view detail) {
  scopes.push_back({std::string(kind), Clean(detail)});
}

void ItemSource::Scope::Dispose() {
  // The flag lets a scope be closed early without its destructor popping the origin of another.
  // The stack may already be empty if ResetStatics cleared it.
  if (!std::exchange(_disposed, true) && !scopes.empty()) scopes.pop_back();
}

std::string_view ItemSource::CurrentKind() { return scopes.empty() ? std::string_view() : scopes.back().Kind; }
std::string_view ItemSource::CurrentDetail() { return scopes.empty() ? std::string_view() : scopes.back().Detail; }

bool ItemSource::StampNew(IInventoryItem& item) {
  // An existing stamp stays, so an item keeps its first origin.
  if (!item.StringTags() || item.HasTag(InventoryItemTags::Source)) return false;
  item.SetTag(InventoryItemTags::Source, std::string(scopes.empty() ? Other : CurrentKind()));
  if (!CurrentDetail().empty()) item.SetTag(InventoryItemTags::SourceDetail, std::string(CurrentDetail()));
  return true;
}

std::string ItemSource::KindOf(Ref<StringTags> tags) {
  const std::string kind = TagOf(tags, InventoryItemTags::Source);
  return kind.empty() ? std::string(Legacy) : kind;
}

std::string ItemSource::DetailOf(Ref<StringTags> tags) { return TagOf(tags, InventoryItemTags::SourceDetail); }

std::string ItemSource::Clean(std::string_view name) {
  constexpr std::string_view CopyMark = "(Clone)", Space = " \t\r\n";
  std::string text(name);
  // The position stays put after an erase, since the rest of the text moves up to it.
  for (size_t at = 0; (at = text.find(CopyMark, at)) != text.npos;) text.erase(at, CopyMark.size());
  text.erase(0, text.find_first_not_of(Space));
  // If only blanks were there, the text is empty by now; npos + 1 wraps to 0, which is still a
  // valid start.
  text.erase(text.find_last_not_of(Space) + 1);

  size_t characters = 0;
  // Continuation bytes of UTF-8 aren't counted, so the cut falls before the first byte of
  // character 101 and never inside a character.
  auto isOneTooMany = [&](char byte) { return (byte & 0xC0) != 0x80 && ++characters > MaxDetailLength; };
  text.erase(std::ranges::find_if(text, isOneTooMany), text.end());
  return text;
}
