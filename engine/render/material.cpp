/*
 * Finds the shader that a material names, and looks up values first in the material and then among
 * the shader's defaults. Info keeps the shader it found until the public field Shader changes.
 * Copy, Default and StandIn all make their material through Create.
 */
#include "engine/render/material.hpp"

#include "engine/assets/assets.hpp"
#include "engine/core/strict.hpp"
#include "engine/render/palette.hpp"

REGISTER_TYPE(Material);

const ShaderInfo& Material::Info() const {
  if (_infoOf != Shader || !_info) {
    _info = Shaders::Find(Shader);
    if (!_info) {
      Strict::ReportMissing(this, "there is no shader \"{}\"", Shader.Text());
      _info = Shaders::Find("unlit");
    }
    // Set for an unknown shader too, so that the fallback stays and the report isn't repeated
    // until Shader changes.
    _infoOf = Shader;
  }
  return *_info;
}

const PropertyValue* Material::Find(Name property) const {
  if (auto* own = Values.Find(property)) return own;
  return Info().Find(property);
}
bool Material::Has(Name property) const { return Find(property); }

Ptr<Material> Material::Copy(std::string name) const {
  auto copy = Create(Shader, name.empty() ? AssetName() : std::move(name));
  copy->Values = Values;
  copy->Queue = Queue;
  return copy;
}

Ptr<Material> Material::Create(Name shader, std::string name) {
  auto material = Assets::Create<Material>(std::move(name));
  material->Shader = shader;
  return material;
}

Ptr<Material> Material::Default() {
  // Never freed, and shared by all callers: a change to it shows wherever it is used.
  static auto& material = *new Ptr<Material>(Create("lit", "default"));
  return material;
}

void Material::Describe(Fields& f) {
  f("shader", Shader);
  f("values", Values);
  f("queue", Queue);
}

Ptr<Material> Material::StandIn(std::string_view key) {
  auto material = Create("lit", std::string(key));
  material->Set("_BaseColor", Palette::Of("missing"));
  return material;
}
