// The mesh of those parts of a figure that one renderer shows.
#pragma once
#include <string>
#include <vector>

#include "engine/figure/facets.hpp"
#include "engine/figure/figure_bones.hpp"

class FigureSkin {
 public:
  FigureSkin(std::string id, const FigureText& text, const FigureBones& bones, DataReader& reader);

  std::string Id;  // PartText::Skin; empty for the skin of the root
  Ptr<Mesh> Shape;
  std::vector<int> Bones;  // indices into the figure's bones, in the order of the mesh

  int BoneOfVertex(size_t vertex) const { return Bones[Shape->Skins[vertex].Bones[0]]; }

 private:
  struct Placing {  // one copy of a part
    const PartText& Part;
    int Bone;
    BoneCopy Copy;
    Mat4 InBone;
  };
  struct Run {  // the vertices of one copy
    Placing Of;
    size_t First, End;
  };
  void AddCopies(MeshBuilder& builder, const PartText& part, int bone, BoneCopy copy);
  void Add(MeshBuilder& builder, const Placing& placing);
  std::vector<FacetPoint> Placed(std::span<const PartPoint> points, const Placing& placing);
  std::vector<PartPoint> RingsAlong(const Placing& placing) const;
  void AddBlendShape(Name label, const BlendShapeText& text);
  Mat4 PlaceOf(int bone) const;
  int SlotOf(int bone);
  Color32 ColorOf(const std::string& paint) const;

  const FigureText& _text;
  const FigureBones& _bones;
  DataReader& _reader;
  std::vector<Run> _runs;
};
