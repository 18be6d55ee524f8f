// The map of the dungeon's stage that the hero is in. The window converts world positions to map positions, and moves
// the view; picture, pins and zoom are other components of its object.
#pragma once
#include <optional>

#include "game/ui/kit/windows/korvane_window.hpp"
#include "game/ui/windows/map/pins/map_indicator_widget.hpp"

class DungeonMapPicture;
class DungeonMapPinBoard;
class DungeonMapZoom;
class UiMask;
class UiRawImage;
class UiRect;
class UiScroll;

class Window_DungeonMap : public KorvaneWindow, public IMap {
 public:
  static void ClearCache();  // forgets the pins and the pictures of the last stage

  const DungeonMapPicture& Picture() const { return *_picture; }
  UiRect& Content() const { return *_content; }
  UiRect& Viewport() const;
  UiScroll& Scroll() const { return *_scroll; }

  Vec3 WorldToLocal(Vec3 worldPosition) const override;

  Task<> Recenter(Vec3 worldPosition);       // ends when the view has moved there
  void RecenterWhenLoaded(Vec3 recenterAt);  // the opening map then shows this position instead of the hero
  void StopMoving();

  void OnCreated() override;
  void Describe(Fields& f) override;

 private:
  Task<> Load();
  void RecenterAtStart();

  Ref<DungeonMapPicture> _picture;
  Ref<DungeonMapPinBoard> _pins;
  Ref<DungeonMapZoom> _zoom;
  Ref<UiMask> _mask;
  Ref<UiScroll> _scroll;
  Ref<UiRect> _content;
  Ref<SceneObject> _loading;
  Ref<UiButton> _recenterPlayer;

  std::optional<Vec3> _recenterAt;
};
