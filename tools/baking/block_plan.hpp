// What an author writes about a room, and about the theme that rooms share: content/dungeons/plans.
#pragma once
#include <deque>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "engine/data/members.hpp"
#include "engine/render/mesh_part.hpp"
#include "game/dungeons/logic/layout/block_metadata.hpp"

// What a letter of a plan stands for, besides floor.
struct PlanMark {
  std::string Template;
  float Keep = 1;       // the probability that it is there
  float Turn = 0;       // degrees to the right; 0 looks north or, with FromWall, away from the wall
  float FromWall = -1;  // metres from the wall beside it, with its back to it; below 0: in the middle of the cell
  Vec3 Offset;          // added to that place, along its own axes
  void Describe(Fields& f);
  void SetShort(Name name) { Template = name.Text(); }
};

// Parts of a mesh for one place. If there are several pieces, one of them is chosen for each place.
struct PlanPiece {
  int Weight = 1;
  std::vector<MeshPart> Parts;
  void Describe(Fields& f);
};

struct BlockTheme {
  std::string Name;
  float WallHeight = 4, InnerHeight = 1.4f;  // of walls around rooms, and of those that stand free inside
  float FoundationHeight = 0.4f;
  float LevelHeight = 1.25f, PitDepth = 6;
  float WaterLevel = -0.4f, WaterDepth = 2.6f;
  std::string Rock = "black", Wall = "limestone", Foundation = "limestone", Floor = "rock";  // paints
  std::string Rim;  // paint for the edge of floor above a drop; empty: no rim
  std::string Material = "greybox", WaterMaterial;
  std::string Air;                 // a template with light and sounds, which comes with a stage's start
  std::vector<PlanPiece> Tiles;    // for a cell of the floor, around its middle
  std::vector<PlanPiece> Facings;  // for a cell's wall, from the middle of its foot; z points into the room
  std::vector<PlanPiece> Jambs;    // the same in a doorway
  Members<PlanMark> Marks;         // that any plan of this theme may use

  void Describe(Fields& f);
};

struct BlockPlan {
  std::string Name, Theme, Family;
  BlockRole Role = BlockRole::WalkThrough;
  StagePassage Passage = StagePassage::Door;
  std::string Challenge = "None";
  int ChallengeBudgetSeconds = 0;
  bool IsCap = false, IsBeastDen = false;
  int Turns = 4;
  std::vector<std::string> Rows;  // the northern one first
  Members<PlanMark> Marks;
  std::vector<JsonNode> Objects;  // records of a scene, each with its cell
  std::vector<JsonNode> Water;    // the same for a second scene, which has the moving water
  std::string File;

  void Describe(Fields& f);
  std::string CopyName(int turn) const { return turn == 0 ? Name : fmt::format("{}-{}", Name, turn + 1); }
};

class BlockPlans {
 public:
  explicit BlockPlans(const std::filesystem::path& folder);  // reads all plans in the folder and below it
  std::vector<BlockPlan> Rooms;
  std::map<std::string, BlockTheme> Themes;
  std::vector<std::string> Problems;

 private:
  void Read(const std::string& file, const JsonNode& record);
  std::deque<JsonDocument> _documents;
};
