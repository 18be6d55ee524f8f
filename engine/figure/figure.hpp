// A template that is written as one list of bones with their parts. Meshes, renderers and the ragdoll follow from it.
#pragma once
#include "engine/assets/derived_tree.hpp"
#include "engine/assets/template.hpp"
#include "engine/figure/figure_text.hpp"

// Its meshes are assets too: "<name>-Mesh", and "<name>-<skin>-Mesh".
class Figure : public Template, public DerivedTree {
 public:
  std::string Derive(const JsonNode& record, Template* base, ContentReader& content, DataReader& reader) override;

 private:
  void LeaveOut(const JsonNode& labels, DataReader& reader);
  std::vector<std::string> SkinIds() const;
  void CheckBlendShapes(DataReader& reader) const;

  FigureText _text;  // kept for the figures that extend this one
};
