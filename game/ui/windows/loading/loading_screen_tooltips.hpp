// The tip on the loading screen, and the model that turns beside it.
#pragma once
#include "engine/assets/asset_ref.hpp"
#include "engine/localisation/loc_string.hpp"

class ILoadingScreen;
class LoadingScreenTooltipData;
class ModelPreview;
class UILocalizedLabel;
class UiRawImage;

class LoadingScreenTooltips : public Component {
 public:
  static inline bool AllowTooltips = true;

  void Hide();  // hides the model

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 private:
  struct Exhibit {
    AssetRef<Template> Model;
    LocString Name;
  };
  static std::vector<Exhibit> ExhibitsOf(const LoadingScreenTooltipData& tip);
  static std::vector<Exhibit> Borrowed();
  void ChooseTip();
  Task<> ShowModel(Exhibit exhibit);

  Ref<ILoadingScreen> _loadingScreen;
  Ref<UILocalizedLabel> _label, _itemName;
  Ref<UiRawImage> _picture;
  Ptr<Template> _stage;  // with a ModelPreview
  float _hintSeconds = 15;

  Ref<ModelPreview> _preview;
  AssetHandle<Template> _shownPreview;
  bool _loadingPreview = false, _tooltipPending = false;
  double _hintShownAt = 0;
};
