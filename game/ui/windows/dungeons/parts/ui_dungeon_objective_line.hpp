// An objective or a stage in one row: its star, its title, and how far the hero has come or how it ended.
#pragma once
#include <optional>
#include <string_view>

#include "engine/localisation/loc_string.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/component.hpp"

class UILocalizedLabel;
enum class ObjectiveState;  // game/dungeons/logic/run/objective_run.hpp

class UIDungeonObjectiveLine : public Component {
 public:
  void SetObjective(const LocString& title);  // shows the row, or hides it if the title isn't set
  void SetStar(bool lit);
  void SetState(ObjectiveState state, bool starLit);
  void SetProgress(std::string_view text);  // ignored unless the objective is in progress

  void Describe(Fields& f) override;

 private:
  void ShowOutcome();

  Ref<SceneObject> _litStar;
  Ref<UILocalizedLabel> _title, _progress;
  Color _normalColor{0.93f, 0.91f, 0.86f, 1}, _wonColor{0.98f, 0.84f, 0.45f, 1}, _failedColor{0.95f, 0.33f, 0.30f, 1};
  bool _hideCompletedText = false;
  std::optional<ObjectiveState> _state;  // shown now; nullopt after SetObjective
};
