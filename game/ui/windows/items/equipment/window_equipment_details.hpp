// One piece of equipment at large: its model, turning, beside the pages about it.
#pragma once
#include <vector>

#include "game/ui/kit/windows/korvane_window.hpp"

class EquipmentData;
class IInventoryItem;
class ModelPreview;
class Template;
class UILocalizedLabel;
class UiRawImage;
class UiRect;
class Window_EquipmentDetails_PageBase;
class Window_EquipmentDetails_Tab;

class Window_EquipmentDetails : public KorvaneWindow {
 public:
  void Initialize(Ptr<IInventoryItem> item);  // once it is open
  void ShowItemName(bool show);

  void OnCreated() override;
  void OnDestroyed() override;
  void Describe(Fields& f) override;

 protected:
  void InternalBack() override;  // the page that is shown is asked first

 private:
  void OnTabChanged(size_t index, bool isOn);
  Task<> ShowPreview(Ref<EquipmentData> equipment);

  Ref<UILocalizedLabel> _itemName;
  std::vector<Ref<Window_EquipmentDetails_Tab>> _tabs;
  std::vector<Ref<Window_EquipmentDetails_PageBase>> _pages;  // one for each tab
  Ref<UiRawImage> _previewImage, _previewImageMirrored;
  Ref<UiRect> _mirroredTexture;
  Ptr<Template> _stageTemplate;

  Ref<ModelPreview> _stage;
  bool _preview = false;  // is being prepared
};
