// Files on their way to the device. Packs that need the same one share its transfer.
#pragma once
#include "engine/core/table.hpp"
#include "game/content/packs/files/content_pack_storage.hpp"

class ContentPackTransfers : public Entity {
 public:
  using Entity::Entity;
  Event<> Progressed;
  Event<const ContentPackFile&> Finished;  // it is on the device, and sound

  // From now on. What still runs goes on as it began.
  void Use(IContentPackStorage& storage, IContentPackDownloader& downloader, const ContentPackManifest& manifest);

  // Tries three times. An automatic transfer leaves it to its caller to wait when the server asks for fewer requests.
  Task<> FetchAsync(ContentPackFile file, bool isAuto, CancelToken token);

  std::optional<int64_t> BytesOf(std::string_view name) const;  // on the device, as far as anything was noted
  void Note(const std::string& name, int64_t bytes);            // unless it is on its way
  void Forget(const std::string& name) { _fileBytes.Remove(name); }

 private:
  Task<> DownloadFileAsync(ContentPackFile file, bool isAuto, CancelToken token);
  Task<> TryAsync(ContentPackFile file, std::string url, Ref<IContentPackStorage> storage,
                  Ref<IContentPackDownloader> downloader, CancelToken token);

  Ref<IContentPackStorage> _storage;
  Ref<IContentPackDownloader> _downloader;
  std::string _platform, _serverFolder;
  Table<std::string, Task<>> _files;
  Table<std::string, int64_t> _fileBytes;
};
