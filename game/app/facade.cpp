#include "game/app/facade.hpp"

#include "engine/core/start_up.hpp"
#include "engine/core/task_groups.hpp"
#include "engine/platform/platform_host.hpp"
#include "game/app/gameplay/story_mode_launcher.hpp"
#include "game/app/loading/direct_asset_loader.hpp"
#include "game/app/resource_loading_access.hpp"
#include "game/app/time/date_time_provider.hpp"
#include "game/content/content_packs.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/platform/attribution.hpp"
#include "game/platform/consent.hpp"
#include "game/platform/custom_user_id_provider.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/save/schema/random/persisted_rng.hpp"
#include "game/save/schema/storage.hpp"
#include "game/ui/kit/loading/loading_screen_tooltip_data.hpp"

namespace {
std::vector<std::unique_ptr<Entity>> owned;  // what is there before the services are
Ref<ICustomUserIdProvider> customUserIdProvider;
Ref<IGdprProvider> gdprProvider;
Ref<IATTProvider> attProvider;
Ref<IMmpProvider> mmpProvider;

template <class T, class... A> T* Own(A&&... arguments) {
  return static_cast<T*>(owned.emplace_back(std::make_unique<T>(std::forward<A>(arguments)...)).get());
}

void LinkMasterySkills(const std::vector<Ptr<MasterySkillData>>& skills) {
  Table<MasteryTree, std::vector<Ptr<MasterySkillData>>> trees;
  for (auto& skill : skills) trees[skill->Tree()].push_back(skill);
  for (auto& [tree, nodes] : trees)
    for (auto& node : nodes) node->InitializeInverseDependencies(nodes);
}

constexpr auto ByGuid = [](auto& asset) { return asset.Guid(); };
constexpr auto ByClass = [](auto& asset) { return std::type_index(typeid(asset)); };

// A catalogue that can't be built, as one with a GUID twice, is logged and stays empty.
Task<> LoadCatalogues() {
  using namespace DirectAssetLoader;
  return WhenAll({
      LoadAssets<ItemData>("items",
                           [](List<ItemData> all) {
                             Facade::Items = {all, ByGuid};
                           }),
      LoadAssets<UniqueMechanic>("UniqueMechanics", [](List<UniqueMechanic> all) { Facade::UniqueMechanics = all; }),
      LoadAssets<EquipmentSetData>("EquipmentSets",
                                   [](List<EquipmentSetData> all) {
                                     Facade::EquipmentSets = all;
                                     Facade::EquipmentSetsByEquipment = EquipmentSetData::IndexByEquipment(all);
                                   }),
      LoadAssets<LoadingScreenTooltipData>("tooltips",
                                           [](List<LoadingScreenTooltipData> all) { Facade::Tooltips = all; }),
      LoadAssets<ItemModifierBase>("modifiers",
                                   [](List<ItemModifierBase> all) {
                                     Facade::Modifiers = {all, ByGuid};
                                   }),
      LoadAsset<ItemStylesCollection>("ItemStylesCollection",
                                      [](Ptr<ItemStylesCollection> one) { Facade::ItemStylesCollection = one; }),
      LoadAssets<MasteryData>("masteries",
                              [](List<MasteryData> all) {
                                Facade::Masteries = {all, ByClass};
                              }),
      LoadAssets<MasteryActiveSkillData>("masteries",
                                         [](List<MasteryActiveSkillData> all) {
                                           Facade::MasterySkills = {all, ByGuid};
                                         }),
      LoadAssets<MasterySkillData>("masteries", &LinkMasterySkills),
  });
}
}  // namespace

START_UP(ResetStatics, &Facade::Clear);
START_UP(BeforeFirstScene, &Facade::InitStatic);

// Slots that only refer read none by themselves, once those have gone whom they refer to.
void Facade::Clear() {
  owned.clear();
  CurrentRestoreGoldPositionOverride.reset();
  DataLoaded = {};
  Items = {}, Modifiers = {}, FreePacks = {}, MerchantDataOrders = {}, MasterySkills = {}, Masteries = {};
  UniqueMechanics = {}, EquipmentSets = {}, EquipmentSetsByEquipment = {}, Tooltips = {}, Dungeons = {};
  Bosses = {}, ItemStylesCollection = {}, CraftingModifiersProvider = {}, CurrencyIcons = {};
  PersistedRng::StorageProvider = [] { return Storage; };
  MerchantOrdersQuests::NowProvider = [] { return DateTimeProvider ? DateTimeProvider->Now() : DateTime::Now(); };
}

void Facade::InitStatic() {
  QuestsManager = Own<::QuestsManager>();
  ContentPacks = Own<DummyContentPacks>();
  ResourceLoadingAccessProvider = Own<DummyDelayedNonMandatoryResourceLoadingAccessProvider>();
  GameMode = StoryMode = Own<StoryModeLauncher>();
  DataLoaded = LoadCatalogues();
}

ICustomUserIdProvider& Facade::CustomUserIdProvider() {
  if (!customUserIdProvider) customUserIdProvider = Own<::CustomUserIdProvider>(Host->Prefs);
  return *customUserIdProvider;
}

IGdprProvider& Facade::GdprProvider() {
  if (!gdprProvider) gdprProvider = Own<UmpGdprProvider>(Host->Consent.get());
  return *gdprProvider;
}

IATTProvider& Facade::AttProvider() {
  if (!attProvider) attProvider = Own<DummyATTProvider>();
  return *attProvider;
}

IMmpProvider& Facade::MmpProvider() {
  if (!mmpProvider) mmpProvider = Own<TenjinMmpProvider>(*Host, &CustomUserIdProvider());
  return *mmpProvider;
}
