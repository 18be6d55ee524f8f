// How the content describes a pack. The packer (tools/pack_content.cpp) turns it into an entry of the manifest.
#pragma once
#include <string>
#include <vector>

#include "engine/assets/asset.hpp"
#include "engine/assets/late_content.hpp"
#include "engine/localisation/loc_string.hpp"
#include "game/content/content_pack_status.hpp"

struct AssetInfo;

class ContentPack : public Asset, public ReadAtStart {
 public:
  const std::string& Id() const { return _id; }
  ContentPackKind Kind() const { return _kind; }
  int DownloadOrder() const { return _downloadOrder; }
  const LocString& DisplayName() const { return _displayName; }

  bool Holds(const AssetInfo& scene) const;       // whether it is listed, or belongs to a listed scene
  bool IsNeededBy(const std::string& key) const;  // for assets other than scenes, such as DungeonGenerationSettings

  static std::vector<Ptr<ContentPack>> All();

  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;

 private:
  std::string _id;
  ContentPackKind _kind = ContentPackKind::World;
  int32_t _downloadOrder = 0;
  LocString _displayName;
  std::vector<std::string> _scenes;    // addresses; "Crypt-*" means all that begin with "Crypt-"
  std::vector<std::string> _neededBy;  // addresses of other assets that need all of its scenes
};
