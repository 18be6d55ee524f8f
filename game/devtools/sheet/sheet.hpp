// Gathers small pictures of things, and lays them out as one picture with a label under each. tools/sheet drives it.
#pragma once
#include <string>
#include <vector>

#include "engine/render/sprite.hpp"
#include "engine/scene/scene_object.hpp"

class Animator;
class Camera;

// Things are shown on a stage high above the hero, in the world's own light, where they neither see him nor meet
// others.
class Sheet : public Component {
 public:
  enum class View {
    Game,   // from the game's angle, all at one scale unless they don't fit
    Close,  // from the height of the eyes, and as large as the cell
    Side,
  };
  static Sheet& Get();  // makes it if there is none

  Vec2Int CellSize{256, 256};
  View Seen = View::Game;
  float Turn = 150;  // of what is staged, from looking away from the camera

  Task<> Stage(std::string address);              // in the place of what was there
  std::vector<std::string> States() const;        // that its animator lists
  void AddStaged(std::string label);              // as it stands
  Task<> AddPoses(std::string state, int count);  // evenly spread; for no count, one at each event
  void AddPlace(std::string label,
                float distanceFactor);  // round the hero, as the game's camera sees it or from farther
  Task<> AddIcon(std::string address);

  Task<> Save(std::string file, int columns);

 private:
  struct Cell {
    std::string Label;
    Ptr<Texture> Picture;
    Ptr<Sprite> Icon;
  };
  Animator& StagedAnimator() const;
  Camera& NewCamera();
  void Shoot(Camera& camera, std::string label);

  std::vector<Cell> _cells;
  Ref<SceneObject> _stage, _staged;
  Bounds _framed;  // as it first stood, so that a figure keeps its size and place through its poses
};
