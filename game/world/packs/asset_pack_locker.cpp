// Stands where a path leads into a part of the world that the store still has to deliver, and warns the hero there.
#include "engine/data/types.hpp"
#include "game/content/asset_packs_loader.hpp"
#include "game/player/interaction/generic_player_trigger.hpp"
#include "game/services/facade.hpp"
#include "game/ui/kit/overlays/popup_overlay.hpp"

class AssetPackLocker : public Component {
 public:
  void OnCreated() override {
    if (!RemoveIfLoaded()) _trigger->Activator.Activated.Add(this, &AssetPackLocker::OnHeroCame);
  }
  void Describe(Fields& f) override {
    f("requiredAssetPack", _requiredAssetPack);
    f("trigger", _trigger, Fill::Required);
  }

 private:
  bool RemoveIfLoaded() {
    const bool isLoaded = Facade::AssetPackLoader->IsLoaded(_requiredAssetPack);
    if (isLoaded) Object().SetActive(false);
    return isLoaded;
  }
  void OnHeroCame() {
    if (!RemoveIfLoaded()) Facade::Popup->ShowWarning(LocString("Master", "Download Asset Packs to go there"));
  }

  AssetPackName _requiredAssetPack = AssetPackName::Scenes;
  Ref<GenericPlayerTrigger> _trigger;
};
REGISTER_TYPE(AssetPackLocker);
