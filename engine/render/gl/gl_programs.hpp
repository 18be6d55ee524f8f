// Compiled shaders, each made when it is first needed, and the values that materials give them.
#pragma once
#include <map>
#include <vector>

#include "engine/render/gl/gl_mirrors.hpp"
#include "engine/render/material.hpp"
#include "engine/render/shader_text.hpp"

class GlProgram {
 public:
  GlProgram(GLuint id);
  GlProgram(GlProgram&& other) noexcept
      : _id(std::exchange(other._id, 0)),
        _properties(std::move(other._properties)),
        _morePictures(other._morePictures) {}
  ~GlProgram() { glDeleteProgram(_id); }

  GLint Find(const char* uniform) const { return glGetUniformLocation(_id, uniform); }
  void Use() const { glUseProgram(_id); }

  // Sets each property of the shader to the first value that exists: the override, the material's own value, the global
  // value, the shader's default.
  void Apply(const Material& look, const PropertySet* overrides, const PropertySet* globals, GlMirrors& mirrors) const;
  // Binds a picture as "_MainTex" (place 0) or as a further picture of a canvas. Call it after Apply(), which binds
  // "_MainTex" too. The other textures stay bound.
  void Show(GLuint picture, size_t place = 0) const;

 private:
  struct Property {
    Name Label;
    GLenum Type;
    GLint Location, Count;
    int Unit;  // the texture unit, if it is a texture
  };
  GLuint _id;
  std::vector<Property> _properties;
  int _morePictures = 0;  // the texture unit for place 1 in Show()
};

class GlPrograms {
 public:
  // Fixed texture units; those of materials come after them.
  enum Unit : uint8_t { Shadows, Noise, Bones, FirstOfMaterial };

  GlPrograms(std::filesystem::path shaders, GlFlavour flavour) : _texts(std::move(shaders)), _flavour(flavour) {}
  const GlProgram& Get(std::string_view file, int pass, uint32_t variant);

 private:
  GLuint Compile(std::string_view file, int pass, uint32_t variant);
  struct Key {
    std::string File;
    int Pass;
    uint32_t Variant;
    auto operator<=>(const Key&) const = default;
  };
  ShaderTexts _texts;
  GlFlavour _flavour;
  std::map<Key, GlProgram> _programs;
};
