#include "game/save/slots/save_slots.hpp"

#include "engine/platform/platform_host.hpp"
#include "game/core/json_file_storage.hpp"
#include "game/platform/cloud/dummy_cloud_storage.hpp"
#include "game/platform/cloud/google_play_games_cloud_storage.hpp"
#include "game/save/slots/cloud/cloud_auto_saver.hpp"
#include "game/save/slots/joint_saves.hpp"
#include "game/save/slots/player_storage_auto_saver.hpp"
#include "game/save/slots/save_account.hpp"

static const Setting<std::string> CopiesWithoutServer{
    "saves-without-server", "none", "where the copies for other devices go in a game without saved games", "none|file"};

SaveSlots::SaveSlots(PlatformHost& host, ICloudAuth& auth, DateTime (*utcNow)())
    : Storage(&MakeTrees()),
      StorageFacade(&MakeSavers(host, auth, {host.Paths.Data, host.Device.AppVersion, host.Device.Model, utcNow})) {}

template <class T, class... A> T& SaveSlots::Own(A&&... arguments) {
  return static_cast<T&>(*_owned.emplace_back(std::make_unique<T>(std::forward<A>(arguments)...)));
}

Storage& SaveSlots::MakeTrees() {
  std::vector<Ptr<CharacterStorage>> heroes;
  for (int slot = 0; slot < HeroCount; ++slot) heroes.push_back(Make<CharacterStorage>(CharacterStorage::IdOf(slot)));
  return Own<::Storage>(Make<SharedStorage>(SharedStorage::Id), std::move(heroes));
}

StorageFacade& SaveSlots::MakeSavers(PlatformHost& host, ICloudAuth& auth, const SaveDevice& device) {
  std::vector<Ref<ILocalAutoSaver>> local;
  std::vector<Ref<ICloudAutoSaver>> cloud;
  auto makeCloudStorage = [&]() -> ICloudStorage& {
    if (host.SavedGames->HasServer())
      return Own<GooglePlayGamesCloudStorage>(*host.SignIn, *host.SavedGames, host.Network);
    if (host.Settings[CopiesWithoutServer] == "file") return Own<DummyCloudStorage_PlayerPrefs>(auth, host.Paths.Data);
    return Own<DummyCloudStorage>();
  };
  auto& joint = Own<JointSaves>(device.DataFolder);
  auto& cloudSlots = Own<CloudSlots>();
  auto addSlot = [&](const std::string& name, const Ptr<PropertiesContainer>& tree, IStorageFactory& factory) {
    auto file = std::make_unique<JsonFileStorage>(device.DataFolder, name);
    local.push_back(&Own<PlayerStorageAutoSaver>(joint, std::move(file), tree, Serializer, device));
    cloud.push_back(
        &Own<CloudAutoSaver>(name, cloudSlots, auth, makeCloudStorage(), Serializer, tree, factory, device));
  };

  auto& sharedFactory = Own<SharedStorageFactory>();
  addSlot(std::string(::StorageFacade::SharedSaveName), Storage->SharedStorage, sharedFactory);
  std::vector<Ref<IStorageFactory>> heroFactories;
  for (auto& hero : Storage->CharacterStorage) {
    const std::string name(hero->Key());
    heroFactories.push_back(&Own<CharacterStorageFactory>(name));
    addSlot(name, hero, *heroFactories.back());
  }
  joint.FinishInterrupted();
  Guarded([&] { SaveAccount(device.DataFolder).FinishHandOver(); });
  return Own<::StorageFacade>(sharedFactory, std::move(local), std::move(cloud), heroFactories);
}
