// Where equipment comes from. Each new piece is stamped with the innermost scope that is open when the hero gets it.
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
                                  Other = "other",  // received outside of every scope
    Legacy = "legacy";                              // has no stamp
inline constexpr std::array Kinds{WorldChest, DungeonChest, OrderChest, ShopChest,     FreeChest, Boss,  Enemy, Quest,
                                  Merchant,   Craft,        Mail,       DungeonReward, Ground,    Other, Legacy};
inline constexpr size_t MaxDetailLength = 100;  // characters

// Open until it is destroyed. It must not be kept across a co_await.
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

bool StampNew(IInventoryItem& item);  // false if it has a stamp already, or can't have tags
std::string KindOf(Ref<StringTags> tags);
std::string DetailOf(Ref<StringTags> tags);
std::string Clean(std::string_view name);  // turns an object's name into a detail
}  // namespace ItemSource
