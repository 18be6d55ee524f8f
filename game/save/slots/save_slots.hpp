// Makes and owns the five slots: their trees, their files and their savers.
#pragma once
#include <memory>
#include <vector>

#include "game/core/observable_tree_serializer.hpp"
#include "game/save/slots/save_device.hpp"
#include "game/save/slots/storage_facade.hpp"

class ICloudAuth;
struct PlatformHost;

// The constructor loads no saves. Call ResolveGameOpenAsync and ResolveGameOpen of the savers for that.
class SaveSlots {
  std::vector<std::unique_ptr<Entity>> _owned;

 public:
  static constexpr int HeroCount = 4;

  SaveSlots(PlatformHost& host, ICloudAuth& auth, DateTime (*utcNow)() = &DateTime::UtcNow);

  ObservableTreeSerializer Serializer;
  const Ref<::Storage> Storage;
  const Ref<::StorageFacade> StorageFacade;

 private:
  template <class T, class... A> T& Own(A&&... arguments);
  ::Storage& MakeTrees();
  ::StorageFacade& MakeSavers(PlatformHost& host, ICloudAuth& auth, const SaveDevice& device);
};
