// How a surface looks: a shader and the values for it.
#pragma once
#include <vector>

#include "engine/render/property_set.hpp"
#include "engine/render/shader.hpp"

// A change to a material shows on everything that uses it. To change one object alone, give it a copy.
class Material : public Asset, public GpuMirrored {
 public:
  Name Shader{"lit"};
  PropertySet Values;
  std::optional<int> Queue;  // its place in the drawing order (DrawQueue); if empty, that of the shader

  bool Has(Name property) const;                                     // set here, or known to the shader
  template <class T> T Get(Name property, T otherwise = {}) const {  // if it isn't set here, the shader's default
    return As<T>(Find(property)).value_or(std::move(otherwise));
  }
  const PropertyValue* Find(Name property) const;
  void Set(Name property, PropertyValue value) { Values.Set(property, std::move(value)); }

  const ShaderInfo& Info() const;  // of "unlit" if the shader is unknown
  int DrawnAt() const { return Queue.value_or(Info().Queue); }

  Ptr<Material> Copy(std::string name = {}) const;  // keeps the name unless one is given: game code compares names

  static Ptr<Material> Create(Name shader, std::string name = {});
  static Ptr<Material> Default();  // lit and white: shows the colours of the mesh

  void Describe(Fields& f) override;
  static Ptr<Material> StandIn(std::string_view key);

 private:
  mutable const ShaderInfo* _info = nullptr;
  mutable Name _infoOf;
};

using MaterialList = std::vector<Ptr<Material>>;
