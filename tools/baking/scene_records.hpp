// The records of which scenes and templates consist.
#pragma once
#include "engine/math/quaternion.hpp"
#include "tools/baking/record.hpp"

double Tidy(double number);  // rounded to four digits after the point
Record ListOf(Vec3 v);
Record PartOf(std::string_view type);  // a component
Record Child(std::string_view id, Vec3 at, float turn = 0);
Record MeshShown(const std::string& mesh, const std::string& material);
Record BoxOf(Vec3 size, Vec3 center = {});
