// What code without a constructor of its own needs of the game: the save, the services, the catalogues, the hero.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/core/guid.hpp"
#include "engine/core/table.hpp"
#include "engine/core/task.hpp"
#include "engine/math/vector.hpp"
#include "game/services/catalogue.hpp"

class Arena;
class ArenaRecord;
class BossHpOverlay;
class BossesCollectionData;
class CraftingModifiersProvider;
class CurrencyIcons;
class DefaultPlayerSpawnPoint;
class DialogueOverlay;
class DungeonModeLauncher;
class DungeonSettings;
class EquipmentData;
class EquipmentSetData;
class FirebaseAnalyticsProvider;
class FreePackData;
class Gameplay;
class GuiOverlay;
class IATTProvider;
class IAchievementsProvider;
class IAssetPacksLoader;
class ICloudAuth;
class ICloudStorageMigrator;
class IContentPacks;
class ICustomUserIdProvider;
class IDateTimeProvider;
class IDateTimeProviderDebug;
class IDelayedNonMandatoryResourceLoadingAccessProvider;
class IGameModeLauncher;
class IGameStatsProvider;
class IGdprProvider;
class IInAppUpdateProvider;
class IInterstitialAdProvider;
class ILeaderBoardsProvider;
class ILoadingScreen;
class ILootboxesRestrictionProvider;
class IMmpProvider;
class IOffersProvider;
class IRateGameProvider;
class IRemoteConfigProvider;
class IRewardedAdProvider;
class IRewardsReceiver;
class IServerDateTimeProvider;
class IServicesInitializer;
class IShareProvider;
class IVibrationProvider;
class ItemData;
class ItemModifierBase;
class ItemStylesCollection;
class LoadingScreenTooltipData;
class MainLight;
class MasteryActiveSkillData;
class MasteryData;
class MerchantDataOrders;
class MiniCamera;
class MiniTeleportInteractable;
class OfferRerunService;
class OverridePlayerSpawnPoint;
class Player;
class PlayerInputSingleton;
class PopupOverlay;
class QuestsManager;
class StorageFacade;
class StoryModeLauncher;
class UIControls;
class UniqueMechanic;
struct PlatformHost;
struct Storage;

// Each member is empty until the code that provides it has run. Include the header of the one that you use.
struct Facade {
  Facade() = delete;

  static inline PlatformHost* Host = nullptr;  // set by whoever runs the game, and there for as long as it runs

  // The save, and the services. `Services` owns them.
  static inline Ref<::Storage> Storage;
  static inline Ref<::StorageFacade> StorageFacade;
  static inline Ref<IServicesInitializer> ServicesInitializer;
  static inline Ref<IRewardsReceiver> RewardsReceiver;
  static inline Ref<ILoadingScreen> LoadingScreen;
  static inline Ref<PlayerInputSingleton> Input;
  static inline Ref<IDateTimeProvider> DateTimeProvider;
  static inline Ref<IDateTimeProviderDebug> DateTimeProviderDebug;
  static inline Ref<IServerDateTimeProvider> ServerDateTimeProvider;
  static inline Ref<IRemoteConfigProvider> RemoteConfigProvider;
  static inline Ref<FirebaseAnalyticsProvider> AnalyticsProvider;
  static inline Ref<IAchievementsProvider> AchievementsProvider;
  static inline Ref<ILeaderBoardsProvider> LeaderBoardsProvider;
  static inline Ref<IGameStatsProvider> GameStatsProvider;
  static inline Ref<IRewardedAdProvider> RewardedAdProvider;
  static inline Ref<IInterstitialAdProvider> InterstitialAdProvider;
  static inline Ref<IRateGameProvider> RateGameProvider;
  static inline Ref<IInAppUpdateProvider> InAppUpdateProvider;
  static inline Ref<ICloudAuth> CloudAuth;
  static inline Ref<ICloudStorageMigrator> CloudStorageMigrator;
  static inline Ref<IShareProvider> ShareProvider;
  static inline Ref<IVibrationProvider> VibrationProvider;  // obeys the player's setting
  static inline Ref<ILootboxesRestrictionProvider> LootboxesRestrictionProvider;
  static inline Ref<IContentPacks> ContentPacks;
  static inline Ref<IAssetPacksLoader> AssetPackLoader;
  static inline Ref<IDelayedNonMandatoryResourceLoadingAccessProvider> ResourceLoadingAccessProvider;
  static inline Ref<::QuestsManager> QuestsManager;
  static inline Ref<IOffersProvider> OffersProvider;
  static inline Ref<OfferRerunService> OfferReruns;
  static inline Ref<::ArenaRecord> ArenaRecord;

  // In a dungeon `GameMode == DungeonMode`: ask InDungeon().
  static inline Ref<IGameModeLauncher> GameMode;
  static inline Ref<StoryModeLauncher> StoryMode;
  static inline Ref<DungeonModeLauncher> DungeonMode;

  // Components of which a scene has one. Each registers here when it is created, and reads none after it is destroyed.
  static inline Ref<::Player> Player;
  static inline Ref<::Gameplay> Gameplay;
  static inline Ref<::MainLight> MainLight;
  static inline Ref<::MiniCamera> MiniCamera;
  static inline Ref<::GuiOverlay> GuiOverlay;
  static inline Ref<PopupOverlay> Popup;
  static inline Ref<::DialogueOverlay> DialogueOverlay;
  static inline Ref<::BossHpOverlay> BossHpOverlay;
  static inline Ref<::UIControls> UIControls;
  static inline Ref<::DefaultPlayerSpawnPoint> DefaultPlayerSpawnPoint;
  static inline Ref<OverridePlayerSpawnPoint> DungeonPlayerSpawnPoint;
  static inline Ref<MiniTeleportInteractable> MiniTeleportInstance;
  static inline Ref<::Arena> Arena;
  static inline std::optional<Vec3> CurrentRestoreGoldPositionOverride;  // in place of where the hero died

  // The game's data. Empty until `DataLoaded`.
  static inline Task<> DataLoaded;
  static inline Catalogue<Guid, ItemData> Items;
  static inline Catalogue<Guid, ItemModifierBase> Modifiers;
  static inline Catalogue<Guid, FreePackData> FreePacks;
  static inline Catalogue<std::string, ::MerchantDataOrders> MerchantDataOrders;  // by the text of their GUIDs
  static inline Catalogue<std::string, MasteryActiveSkillData> MasterySkills;     // likewise
  static inline Catalogue<std::type_index, MasteryData> Masteries;
  static inline std::vector<Ptr<UniqueMechanic>> UniqueMechanics;
  static inline std::vector<Ptr<EquipmentSetData>> EquipmentSets;
  static inline Table<Ref<EquipmentData>, std::vector<Ptr<EquipmentSetData>>> EquipmentSetsByEquipment;
  static inline std::vector<Ptr<LoadingScreenTooltipData>> Tooltips;
  static inline std::vector<Ptr<DungeonSettings>> Dungeons;
  static inline Ptr<BossesCollectionData> Bosses;
  static inline Ptr<::ItemStylesCollection> ItemStylesCollection;
  static inline Ptr<::CraftingModifiersProvider> CraftingModifiersProvider;
  static inline Ptr<::CurrencyIcons> CurrencyIcons;

  // None if there is no such item, or it is no T.
  template <class T = ItemData> static Ptr<T> TryGetItem(const Guid& guid) { return Items.Find(guid).template As<T>(); }
  template <class T = ItemData> static Ptr<T> TryGetItem(std::string_view guid) {
    auto parsed = Guid::Parse(guid);
    return parsed ? TryGetItem<T>(*parsed) : nullptr;
  }
  template <class T> static Ptr<T> GetMasteryData() { return Masteries.Find(typeid(T)).template As<T>(); }

  static bool InDungeon() { return DungeonMode && GameMode.Id() == DungeonMode.Id(); }

  // Made when they are first asked for: the boot scene needs them before there are services.
  static ICustomUserIdProvider& CustomUserIdProvider();
  static IGdprProvider& GdprProvider();
  static IATTProvider& AttProvider();
  static IMmpProvider& MmpProvider();

  static void InitStatic();  // runs by itself when the game starts (app/startup/catalogues.cpp)
  static void Clear();       // likewise at the start, and at the end

  struct Constants;  // facade_constants.hpp
};
