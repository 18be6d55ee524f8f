// How a surface looks: a shader and the values for it.
#pragma once
#include <vector>

#include "engine/render/property_set.hpp"
#include "engine/render/shader.hpp"

// Who changes a material changes it for all that show it. Whoever wants his own makes a copy.
class Material : public Asset, public GpuMirrored {
 public:
  Name Shader{"lit"};
  PropertySet Values;
  std::optional<int> Queue;  // its place in the order of drawing, where it isn't the shader's own

  bool Has(Name property) const;                                     // set here, or known to the shader
  template <class T> T Get(Name property, T otherwise = {}) const {  // the shader's default where none is set here
    return As<T>(Find(property)).value_or(std::move(otherwise));
  }
  const PropertyValue* Find(Name property) const;
  void Set(Name property, PropertyValue value) { Values.Set(property, std::move(value)); }

  const ShaderInfo& Info() const;  // a plain one for an unknown shader
  int DrawnAt() const { return Queue.value_or(Info().Queue); }

  Ptr<Material> Copy(std::string name = {}) const;  // with the same name unless one is given: rules go by it

  static Ptr<Material> Create(Name shader, std::string name = {});
  static Ptr<Material> Default();  // lit and white: shows the colours of the mesh

  void Describe(Fields& f) override;
  static Ptr<Material> StandIn(std::string_view key);

 private:
  mutable const ShaderInfo* _info = nullptr;
  mutable Name _infoOf;
};

using MaterialList = std::vector<Ptr<Material>>;
