// Global access to the save, the services, the catalogues and the hero, for code that doesn't get them as arguments.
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

// Each member is empty until the code that provides it has run. To use a member, include the header of its class.
struct Facade {
  Facade() = delete;

  static inline PlatformHost* Host = nullptr;  // set by the code that runs the game; valid until the game ends

  // The save, and the services. `Services` owns them, except Input and LoadingScreen: those are components.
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

  // The current mode. In a dungeon it is DungeonMode: use InDungeon().
  static inline Ref<IGameModeLauncher> GameMode;
  static inline Ref<StoryModeLauncher> StoryMode;
  static inline Ref<DungeonModeLauncher> DungeonMode;

  // Components that a scene has only once; null if there is none. They set these members themselves, but the main menu
  // sets Player for the hero whom it shows.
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

  // Where the gold of a hero who dies will lie; nullopt: near the place of his death.
  static inline std::optional<Vec3> CurrentRestoreGoldPositionOverride;

  // The game's data, complete once `DataLoaded` has ended, except CurrencyIcons, which BootstrapInstaller loads.
  static inline Task<> DataLoaded;
  static inline Catalogue<Guid, ItemData> Items;
  static inline Catalogue<Guid, ItemModifierBase> Modifiers;
  static inline Catalogue<Guid, FreePackData> FreePacks;
  static inline Catalogue<std::string, ::MerchantDataOrders> MerchantDataOrders;  // keyed by their GUIDs as text
  static inline Catalogue<std::string, MasteryActiveSkillData> MasterySkills;     // keyed by their GUIDs as text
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

  // Returns null if there is no such item, or if it isn't a T.
  template <class T = ItemData> static Ptr<T> TryGetItem(const Guid& guid) { return Items.Find(guid).template As<T>(); }
  template <class T = ItemData> static Ptr<T> TryGetItem(std::string_view guid) {
    auto parsed = Guid::Parse(guid);
    return parsed ? TryGetItem<T>(*parsed) : nullptr;
  }
  template <class T> static Ptr<T> GetMasteryData() { return Masteries.Find(typeid(T)).template As<T>(); }

  static bool InDungeon() { return DungeonMode && GameMode.Id() == DungeonMode.Id(); }

  // Created on first use, since the boot scene needs them before BootstrapInstaller creates the other services.
  static ICustomUserIdProvider& CustomUserIdProvider();
  static IGdprProvider& GdprProvider();
  static IATTProvider& AttProvider();
  static IMmpProvider& MmpProvider();

  static void InitStatic();  // called automatically when the game starts; defined in app/startup/catalogues.cpp
  static void Clear();       // called automatically at the start and at the end

  struct Constants;  // facade_constants.hpp
};
