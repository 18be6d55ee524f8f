// Takes small pictures of objects, and arranges them in one picture, with a label under each. Used by tools/sheet.
#pragma once
#include <string>
#include <vector>

#include "engine/render/sprite.hpp"
#include "engine/scene/scene_object.hpp"

class Animator;
class Camera;

// Objects are photographed on a stage high above the hero, in the light of the world, where they neither see him nor
// meet other characters.
class Sheet : public Component {
 public:
  enum class View {
    Game,   // from the game's angle, all at the same scale unless they are too large
    Close,  // from slightly above, and as large as the cell
    Side,
  };
  static Sheet& Get();  // makes it if there is none

  Vec2Int CellSize{256, 256};
  View Seen = View::Game;
  float Turn = 150;  // of the staged object in degrees; at 0 it faces away from the camera

  Task<> Stage(std::string address);              // replaces the staged object
  std::vector<std::string> States() const;        // the animator states of the staged object
  void AddStaged(std::string label);              // adds the staged object in its present pose
  Task<> AddPoses(std::string state, int count);  // adds `count` evenly spread poses, or with 0 one at each event
  void AddPlace(std::string label,
                float distanceFactor);  // the hero's surroundings; 1 is the distance of the game's camera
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
  Bounds _framed;  // of the first pose, so that a figure has the same size and place in all poses
};
