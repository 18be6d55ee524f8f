// The files that are being downloaded. Packs that need the same file share its transfer.
#pragma once
#include "engine/core/table.hpp"
#include "game/content/packs/files/content_pack_storage.hpp"

class ContentPackTransfers : public Entity {
 public:
  using Entity::Entity;
  Event<> Progressed;
  Event<const ContentPackFile&> Finished;  // the file is on the device and undamaged

  // Sets what new transfers use. Transfers that are running don't change.
  void Use(IContentPackStorage& storage, IContentPackDownloader& downloader, const ContentPackManifest& manifest);

  // Downloads the file, with up to three tries. If the server asks for fewer requests, an automatic transfer fails at
  // once: its caller has to wait.
  Task<> FetchAsync(ContentPackFile file, bool isAuto, CancelToken token);

  std::optional<int64_t> BytesOf(std::string_view name) const;  // on the device; nullopt if nothing was noted
  void Note(const std::string& name, int64_t bytes);            // ignored while the file is being downloaded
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
