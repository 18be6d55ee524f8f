#include "game/platform/cloud/dummy_cloud_storage.hpp"

#include "engine/platform/files.hpp"
#include "engine/platform/plain_json.hpp"
#include "game/platform/cloud/cloud_auth.hpp"

DummyCloudStorage_PlayerPrefs::DummyCloudStorage_PlayerPrefs(ICloudAuth& cloudService, std::filesystem::path folder)
    : _cloudService(&cloudService), _folder(std::move(folder)) {}

void DummyCloudStorage_PlayerPrefs::DemandSignIn() const {
  if (!_cloudService->IsSignedIn()) throw std::logic_error("nobody is signed in");
}

Task<> DummyCloudStorage_PlayerPrefs::Initialize(std::string saveName, MergeResolution) {
  _saveName = std::move(saveName);
  return Wait::NextFrame(this);
}

Task<std::string> DummyCloudStorage_PlayerPrefs::LoadGame() {
  DemandSignIn();
  if (_saveName.empty()) co_return "";
  const std::string json = Files::Read(File()).value_or("");
  co_await Wait::NextFrame(this);
  if (json.empty()) co_return "";
  for (auto& [key, text] : PlainJson::Read(json))
    if (key == PrefsKey()) co_return PlainJson::TextOf(text);
  co_return "";
}

Task<> DummyCloudStorage_PlayerPrefs::SaveGame(std::string data) {
  DemandSignIn();
  if (!_saveName.empty()) Files::WriteAtomically(File(), PlainJson::Write({{PrefsKey(), std::move(data)}}));
  co_return;
}

Task<> DummyCloudStorage_PlayerPrefs::Delete() {
  if (!_saveName.empty()) Files::Remove(File());
  co_return;
}
