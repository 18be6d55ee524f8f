// What `Facade` needs at the very start: the catalogues of the game's data, the content packs, quests and game modes.
#include "engine/core/task_groups.hpp"
#include "game/app/gameplay/game_exit.hpp"
#include "game/app/gameplay/story_mode_launcher.hpp"
#include "game/content/packs/auto/content_pack_auto_download.hpp"
#include "game/content/packs/content_pack_service.hpp"
#include "game/content/packs/files/content_pack_asset_bundle_provider.hpp"
#include "game/content/packs/files/content_pack_folder.hpp"
#include "game/content/packs/files/content_pack_web_downloader.hpp"
#include "game/dungeons/launcher/dungeon_mode_launcher.hpp"
#include "game/dungeons/settings/dungeon_settings.hpp"
#include "game/economy/orders/merchant_data_orders.hpp"
#include "game/economy/shop/free_pack_data.hpp"
#include "game/enemies/bosses/boss_data.hpp"
#include "game/items/crafting/crafting_modifiers_provider.hpp"
#include "game/items/definitions/item_data.hpp"
#include "game/items/definitions/item_style.hpp"
#include "game/items/equipment/equipment_set_data.hpp"
#include "game/items/modifiers/item_modifier_base.hpp"
#include "game/masteries/mastery_active_skill_data.hpp"
#include "game/mechanics/unique_mechanic.hpp"
#include "game/quests/quests_manager.hpp"
#include "game/services/direct_asset_loader.hpp"
#include "game/services/facade.hpp"
#include "game/services/resource_loading_access.hpp"
#include "game/services/services.hpp"
#include "game/ui/kit/loading/loading_screen_tooltip_data.hpp"
#include "game/ui/windows/content_packs/content_pack_window_prompt.hpp"

namespace {
// Groups the skills by tree, then gives each skill the full list of its own tree. With two skills
// in one tree and a third in another, the first two are linked against a list of two and the third
// against itself alone. The second pass can't be merged into the first, because a list is complete
// only when all skills have been sorted.
void LinkMasterySkills(const std::vector<Ptr<MasterySkillData>>& skills) {
  Table<MasteryTree, std::vector<Ptr<MasterySkillData>>> trees;
  for (auto& skill : skills) trees[skill->Tree()].push_back(skill);
  for (auto& [tree, nodes] : trees)
    for (auto& node : nodes) node->InitializeInverseDependencies(nodes);
}

constexpr auto ByGuid = [](auto& asset) { return asset.Guid(); };
constexpr auto ByGuidText = [](auto& asset) { return asset.Guid().ToString(); };
// For a polymorphic object typeid gives the class it really has, not the one in the list. So a
// mastery is found by its concrete class, and two assets of the same class would share a key.
constexpr auto ByClass = [](auto& asset) { return std::type_index(typeid(asset)); };

// A catalogue that can't be built, for example because of a duplicate GUID, is logged and stays empty.
Task<> LoadCatalogues() {
  using namespace DirectAssetLoader;
  // The returned task ends when all the loads have ended. They aren't ordered among themselves, so
  // a callback here must not read a table that another one fills.
  return WhenAll({
      LoadAssets<ItemData>("items",
                           [](List<ItemData> all) {
                             Facade::Items = {all, ByGuid};
                           }),
      LoadAssets<FreePackData>("free-packs",
                               [](List<FreePackData> all) {
                                 Facade::FreePacks = {all, ByGuid};
                               }),
      LoadAssets<UniqueMechanic>("UniqueMechanics", [](List<UniqueMechanic> all) { Facade::UniqueMechanics = all; }),
      LoadAssets<EquipmentSetData>("EquipmentSets",
                                   [](List<EquipmentSetData> all) {
                                     Facade::EquipmentSets = all;
                                     // Built from the same list as the line above, so the sets and
                                     // the index by equipment can't come from different loads.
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
      LoadAsset<CraftingModifiersProvider>(
          "CraftingModifiersProvider",
          [](Ptr<CraftingModifiersProvider> one) { Facade::CraftingModifiersProvider = one; }),
      LoadAsset<BossesCollectionData>("bosses-data", [](Ptr<BossesCollectionData> one) { Facade::Bosses = one; }),
      LoadAssets<MerchantDataOrders>("merchants",
                                     [](List<MerchantDataOrders> all) {
                                       Facade::MerchantDataOrders = {all, ByGuidText};
                                     }),
      LoadAssets<DungeonSettings>("dungeons", [](List<DungeonSettings> all) { Facade::Dungeons = all; }),
      LoadAssets<MasteryData>("masteries",
                              [](List<MasteryData> all) {
                                Facade::Masteries = {all, ByClass};
                              }),
      LoadAssets<MasteryActiveSkillData>("masteries",
                                         [](List<MasteryActiveSkillData> all) {
                                           // The label "masteries" is asked for three times, each
                                           // time with another type: the masteries, the active
                                           // skills for this table, and the skills that
                                           // LinkMasterySkills connects.
                                           Facade::MasterySkills = {all, ByGuid};
                                         }),
      LoadAssets<MasterySkillData>("masteries", &LinkMasterySkills),
  });
}
}  // namespace

// Makes what is needed before BootstrapInstaller runs. The storage, clocks and platform services
// are bound only there, so the constructors called here must do without them.
void Facade::InitStatic() {
  // The leading colons name the class; without them the name would mean the member of Facade that
  // is being assigned.
  QuestsManager = &Services::Add<::QuestsManager>();
  // C++ doesn't fix the order in which these three arguments are made, so none of them may depend
  // on another.
  auto& packs =
      Services::Add<ContentPackService>(Services::Add<ContentPackFolder>(), Services::Add<ContentPackWebDownloader>(),
                                        Services::Add<ContentPackWindowPrompt>());
  packs.ExitToMenu = &GameExit::ExitToMenuAtOnce;
  ContentPacks = &packs;
  Services::Add<ContentPackAutoDownload>(packs);
  // Must stay ahead of LoadCatalogues at the end, so that the provider is already in place when
  // the catalogues ask for their assets.
  Assets::SetProvider(&Services::Add<ContentPackAssetBundleProvider>(packs));
  ResourceLoadingAccessProvider = &Services::Add<DummyDelayedNonMandatoryResourceLoadingAccessProvider>();
  // The game begins in story mode: both pointers hold the same launcher. The dungeon launcher is
  // made as well, but not chosen here.
  GameMode = StoryMode = &Services::Add<StoryModeLauncher>();
  DungeonMode = &Services::Add<DungeonModeLauncher>();
  // Starts the loading without waiting for it. Boot awaits this task before it installs the
  // project context, so what is created from there on finds the catalogues filled, or empty if one
  // failed.
  DataLoaded = LoadCatalogues();
}
