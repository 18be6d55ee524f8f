#include "tools/baking/scene_records.hpp"

double Tidy(double number) {
  constexpr double finest = 1e4;
  return std::round(number * finest) / finest + 0.;  // no -0
}

Record ListOf(Vec3 v) { return Record::List{Tidy(v.X), Tidy(v.Y), Tidy(v.Z)}; }

Record PartOf(std::string_view type) {
  Record component;
  component["$type"] = type;
  return component;
}

Record Child(std::string_view id, Vec3 at, float turn) {
  Record child;
  child["id"] = id;
  if (at != Vec3()) child["position"] = ListOf(at);
  if (turn != 0) child["rotation"] = ListOf({0, turn, 0});
  return child;
}

Record MeshShown(const std::string& mesh, const std::string& material) {
  Record renderer = PartOf("MeshRenderer");
  renderer["mesh"] = mesh;
  renderer["materials"] = Record::List{material};
  return renderer;
}

Record BoxOf(Vec3 size, Vec3 center) {
  Record box = PartOf("BoxCollider");
  box["size"] = ListOf(size);
  if (center != Vec3()) box["center"] = ListOf(center);
  return box;
}
