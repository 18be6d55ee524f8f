// A spot where an order's chest may lie. Spots of one place share the orders that lead there.
#pragma once
#include <string>
#include <vector>

#include "engine/core/guid.hpp"
#include "engine/scene/component.hpp"

class AsyncObjectSpawner;
class ItemDataAsInventoryItem;
class LootChest;
class MerchantOrder;
struct MerchantOrderQuest;
struct Quest;

// An order keeps its spot, even when the scene is loaded again. A spot without an order shows nothing.
class MerchantOrderQuestLocation : public Component {
 public:
  static inline bool DebugChestsEverywhere = false;
  static int SetDebugChestsEverywhere(bool on);  // returns how many spots there are now

  const std::string& LocationName() const { return _locationName; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFirstFrame() override;
  void Describe(Fields& f) override;

 private:
  using Spots = std::vector<Ref<MerchantOrderQuestLocation>>;

  bool IsTaken() const;
  Spots Group() const;
  void AssignOrders() const;
  void OnQuestUpdated(Quest& quest);
  Task<> ChooseQuest(Ref<MerchantOrderQuest> quest);
  void ShowSpawners(Callback<void(LootChest&)> chestSpawned);
  void SetUpChest(LootChest& chest) const;
  void PutInto(LootChest& chest, Ptr<ItemDataAsInventoryItem> item, const std::string& order);
  void FollowChest(LootChest& chest, Ref<MerchantOrderQuest> quest) const;
  void ShowDebugChest();

  Guid _guid;
  std::string _locationName;                       // also that of its pin on the map
  bool _camp = false;                              // there is room for one
  std::vector<Ref<AsyncObjectSpawner>> _spawners;  // models, of which each order gets copies

  Ref<MerchantOrderQuest> _chosen;  // the order whose chest is here, or was here last
  std::vector<Ref<SceneObject>> _shown;
  bool _debugChest = false;
  static inline Spots _all;
};
