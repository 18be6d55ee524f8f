// Where items come from. Each new one is stamped with the innermost scope that is open while it is made.
#pragma once
#include <array>
#include <string>
#include <string_view>

#include "game/save/schema/items/inventory_item.hpp"

class IInventoryItem;

namespace ItemSource {
inline constexpr std::string_view WorldChest = "world_chest", DungeonChest = "dungeon_chest",
                                  OrderChest = "order_chest", ShopChest = "shop_chest", FreeChest = "free_chest",
                                  Boss = "boss", Enemy = "enemy", Quest = "quest", Merchant = "merchant",
                                  Craft = "craft", Mail = "mail", DungeonReward = "dungeon_reward", Ground = "ground",
                                  Other = "other",  // made outside of every scope
    Legacy = "legacy";                              // has no stamp
inline constexpr std::array Kinds{WorldChest, DungeonChest, OrderChest, ShopChest,     FreeChest, Boss,  Enemy, Quest,
                                  Merchant,   Craft,        Mail,       DungeonReward, Ground,    Other, Legacy};
inline constexpr size_t MaxDetailLength = 100;  // characters

// Open while it lives. It must not be kept over a wait.
class [[nodiscard]] Scope {
 public:
  Scope(std::string_view kind, std::string_view detail);
  Scope(const Scope&) = delete;
  ~Scope() { Dispose(); }
  void Dispose();

 private:
  bool _disposed = false;
};
inline Scope Push(std::string_view kind, std::string_view detail = {}) { return {kind, detail}; }
std::string_view CurrentKind();  // empty outside of every scope
std::string_view CurrentDetail();

bool StampNew(IInventoryItem& item);  // false if it has a stamp already, or no tags
std::string KindOf(Ref<StringTags> tags);
std::string DetailOf(Ref<StringTags> tags);
std::string Clean(std::string_view name);  // an object's name as a detail
}  // namespace ItemSource
