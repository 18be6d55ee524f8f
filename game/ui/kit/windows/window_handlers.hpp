// Every window of the game by its name. Nobody else puts a key together.
#pragma once
#include "game/ui/kit/windows/window_handler.hpp"

// One line a window: the name in code, the class without its "Window_", the template's address without its "Window-".
// clang-format off
#define WINDOW_CATALOGUE(WINDOW) \
  WINDOW(ArenaScore, ArenaScore, "ArenaScore") \
  WINDOW(Book, Book, "Book") \
  WINDOW(Chest, Chest, "Chest") \
  WINDOW(ChestOpenConfirmation, ChestOpenConfirmation, "ChestOpenConfirmation") \
  WINDOW(ContentPack, ContentPack, "ContentPack") \
  WINDOW(Crafting, Crafting, "Crafting") \
  WINDOW(Credits, Credits, "Credits") \
  WINDOW(Defeat, Defeat, "Defeat") \
  WINDOW(Donate, Donate, "Donate") \
  WINDOW(Dropdown, Dropdown, "Dropdown") \
  WINDOW(Dungeon, Dungeon, "Dungeon") \
  WINDOW(DungeonBounty, DungeonBounty, "DungeonBounty") \
  WINDOW(DungeonMap, DungeonMap, "DungeonMap") \
  WINDOW(DungeonSummary, DungeonSummary, "DungeonSummary") \
  WINDOW(EnhanceItem, EnhanceItem, "EnhanceItem") \
  WINDOW(EnhanceItemLoseExperienceConfirmation, EnhanceItemLoseExperienceConfirmation, "EnhanceItemLoseExperienceConfirmation") \
  WINDOW(EquipQuickSlots, EquipQuickSlots, "EquipQuickSlots") \
  WINDOW(Equipment, Equipment, "Equipment") \
  WINDOW(EquipmentDetails, EquipmentDetails, "EquipmentDetails") \
  WINDOW(EquipmentFilter, EquipmentFilter, "EquipmentFilter") \
  WINDOW(ExportProgress, ExportProgress, "ExportProgress") \
  WINDOW(GiveItemSelection, GiveItemSelection, "GiveItemSelection") \
  WINDOW(ImportProgress, ImportProgress, "ImportProgress") \
  WINDOW(Inventory, Inventory, "Inventory") \
  WINDOW(InventoryAscension, InventoryAscension, "InventoryAscension") \
  WINDOW(InventoryAscensionConfirmation, InventoryAscensionConfirmation, "InventoryAscensionConfirmation") \
  WINDOW(InventoryPopup, InventoryPopup, "InventoryPopup") \
  WINDOW(ItemDetails, ItemDetails, "ItemDetails") \
  WINDOW(ItemsPack, ItemsPack, "ItemsPack") \
  WINDOW(Language, Language, "Language") \
  WINDOW(Mail, Mail, "Mail") \
  WINDOW(MailClaimConfirmation, MailClaimConfirmation, "MailClaimConfirmation") \
  WINDOW(Map, Map, "Map") \
  WINDOW(MapNote, MapNote, "MapNote") \
  WINDOW(MapNotes, MapNotes, "MapNotes") \
  WINDOW(Masteries, Masteries, "Masteries") \
  WINDOW(NotEnoughTeleportationScrolls, NotEnoughTeleportationScrolls, "NotEnoughTeleportationScrolls") \
  WINDOW(PackItemDetails, PackItemDetails, "PackItemDetails") \
  WINDOW(PackOffer, PackOffer, "PackOffer") \
  WINDOW(Probabilities, Probabilities, "Probabilities") \
  WINDOW(Quests, Quests, "Quests") \
  WINDOW(QuickMenu, QuickMenu, "QuickMenu") \
  WINDOW(QuickMenuWaiting, QuickMenuWaiting, "QuickMenuWaiting") \
  WINDOW(ReceivedItem, ReceivedItem, "ReceivedItem") \
  WINDOW(Repair, Repair, "Repair") \
  WINDOW(RepairHammer, RepairHammer, "RepairHammer") \
  WINDOW(RewardedAdUnavailable, RewardedAdUnavailable, "RewardedAdUnavailable") \
  WINDOW(SalvageRareItemConfirmation, SalvageRareItemConfirmation, "SalvageRareItemConfirmation") \
  WINDOW(SealChoice, SealChoice, "SealChoice") \
  WINDOW(SealImprinting, SealImprinting, "SealImprinting") \
  WINDOW(SelectItemsCount, SelectItemsCount, "SelectItemsCount") \
  WINDOW(Settings, Settings, "Settings") \
  WINDOW(SettingsGraphics, SettingsGraphics, "SettingsGraphics") \
  WINDOW(SettingsLootLabels, SettingsLootLabels, "SettingsLootLabels") \
  WINDOW(SettingsMobileControls, SettingsMobileControls, "SettingsMobileControls") \
  WINDOW(Shop, Shop, "Shop") \
  WINDOW(ShopOrders, ShopOrders, "ShopOrders") \
  WINDOW(ShopSelling, ShopSelling, "ShopSelling") \
  WINDOW(SkeletonSlots, SkeletonSlots, "SkeletonSlots") \
  WINDOW(Storage, Storage, "Storage") \
  WINDOW(StorageAscension, StorageAscension, "StorageAscension") \
  WINDOW(StorageAscensionConfirmation, StorageAscensionConfirmation, "StorageAscensionConfirmation") \
  WINDOW(SoftShadowsConfirmation, YesNoDialogue, "SoftShadowsConfirmation") \
  WINDOW(ExitToMenuConfirmation, YesNoDialogue, "ExitToMenuConfirmation") \
  WINDOW(ExitFromGameConfirmation, YesNoDialogue, "ExitFromGameConfirmation") \
  WINDOW(DungeonExitConfirmation, YesNoDialogue, "DungeonExitConfirmation") \
  WINDOW(SalvageCursedItemConfirmation, YesNoDialogue, "SalvageCursedItemConfirmation") \
  WINDOW(UndoMasteriesConfirmation, YesNoDialogue, "UndoMasteriesConfirmation") \
  WINDOW(FallingTeleportConfirmation, YesNoDialogue, "FallingTeleportConfirmation") \
  WINDOW(ArenaRules, Info, "ArenaRules") \
  WINDOW(ImportProgressSuccess, Info, "ImportProgress-Success") \
  WINDOW(ImportProgressFailed, Info, "ImportProgress-Failed") \
  WINDOW(Rest, Quests, "Quests") \
  WINDOW(PackOffers, Donate, "PackOffers") \
  WINDOW(AscensionConfirmation, ReceivedItem, "AscensionConfirmation") \
  WINDOW(DeleteProgressConfirmation1, DeleteProgressConfirmation, "DeleteProgress-Confirmation1") \
  WINDOW(DeleteProgressConfirmation2, DeleteProgressConfirmation, "DeleteProgress-Confirmation2") \
  WINDOW(DeleteProgressConfirmation3, DeleteProgressConfirmation, "DeleteProgress-Confirmation3") \
  WINDOW(DeleteCharacterSlotConfirmation, DeleteCharacterSlotConfirmation, "DeleteCharacterSlot-Confirmation") \
  WINDOW(Ascend, Ascending, "Ascending") \
  WINDOW(MasteryTree, Mastery, "MasteryTree") \
  WINDOW(InDevGameEnd, GameEndedHereFowNow, "InDevGameEnd") \
  WINDOW(ImportProgressFailedLowerAppVersion, ImportProgressFailedAppVersion, "ImportProgress-Failed-LowerAppVersion")
// clang-format on

#define WINDOW(name, type, key) class Window_##type;
WINDOW_CATALOGUE(WINDOW)
#undef WINDOW

namespace WindowHandlers {
#define WINDOW(name, type, key) inline constexpr TWindowHandler<Window_##type> name{"Window-" key};
WINDOW_CATALOGUE(WINDOW)
#undef WINDOW
}  // namespace WindowHandlers
