// Writes the objects of a figure as the JSON of a template: bones, renderers, the BodyPlan, the ragdoll.
#pragma once
#include <span>
#include <string>

#include "engine/core/json_writer.hpp"
#include "engine/figure/figure_skin.hpp"

class FigureTree {
 public:
  // The meshes of the skins must have their addresses already.
  FigureTree(const FigureText& text, const FigureBones& bones, std::span<const FigureSkin> skins);
  std::string Json() && { return std::move(_json).Take(); }

 private:
  void WriteBonesOn(int parent);
  void WriteRenderer(std::string_view skinId);
  void WriteBodyPlan();
  void WriteRagdollBody(int bone);
  void WriteReference(int bone);
  void WriteVector(std::string_view name, Vec3 vector);

  int BodyAbove(int bone) const;
  Bounds BoxOf(int body) const;
  float ReachOf(const FigureSkin& skin) const;

  const FigureText& _text;
  const FigureBones& _bones;
  std::span<const FigureSkin> _skins;
  JsonWriter _json;
};
