#include "engine/render/gl/gl_programs.hpp"

#include <fmt/format.h>

#include <numeric>
#include <stdexcept>

#include "engine/render/canvas_calls.hpp"

GlProgram::GlProgram(GLuint id) : _id(id) {
  glUseProgram(id);
  if (GLuint frame = glGetUniformBlockIndex(id, "Frame"); frame != GL_INVALID_INDEX)
    glUniformBlockBinding(id, frame, 0);
  constexpr std::pair<const char*, int> Samplers[]{
      {"uShadows", GlPrograms::Shadows}, {"uNoise", GlPrograms::Noise}, {"uBones", GlPrograms::Bones}};
  for (auto [name, unit] : Samplers) glUniform1i(Find(name), unit);

  GLint count = 0;
  int unit = GlPrograms::FirstOfMaterial;
  glGetProgramiv(id, GL_ACTIVE_UNIFORMS, &count);
  for (GLuint i = 0; i < GLuint(count); ++i) {
    char text[128];
    GLint length;
    GLenum type;
    glGetActiveUniform(id, i, sizeof text, nullptr, &length, &type, text);
    std::string_view name(text);
    if (!name.starts_with('_')) continue;
    name = name.substr(0, name.find('['));
    Property property{Name(name), type, Find(text), length, 0};
    if (type == GL_SAMPLER_2D) glUniform1i(property.Location, property.Unit = unit++);
    _properties.push_back(property);
  }
  _morePictures = unit;
  std::array<GLint, CanvasCall::MostPictures - 1> units;
  std::iota(units.begin(), units.end(), unit);
  glUniform1iv(Find("uMorePictures"), GLsizei(units.size()), units.data());
}

void GlProgram::Show(GLuint picture, size_t place) const {
  if (place > 0) {
    glActiveTexture(GLenum(GL_TEXTURE0 + _morePictures + int(place) - 1));
    glBindTexture(GL_TEXTURE_2D, picture);
    return;
  }
  const auto main = std::ranges::find(_properties, Name("_MainTex"), &Property::Label);
  if (main == _properties.end()) return;
  glActiveTexture(GLenum(GL_TEXTURE0 + main->Unit));
  glBindTexture(GL_TEXTURE_2D, picture);
}

void GlProgram::Apply(const Material& look, const PropertySet* overrides, const PropertySet* globals,
                      GlMirrors& mirrors) const {
  static const PropertyValue none = 0.f;
  for (auto& property : _properties) {
    const PropertyValue* value = overrides ? overrides->Find(property.Label) : nullptr;
    if (!value) value = look.Values.Find(property.Label);
    if (!value && globals) value = globals->Find(property.Label);
    if (!value) value = look.Info().Find(property.Label);
    if (!value) value = &none;
    if (property.Type == GL_SAMPLER_2D) {
      auto* texture = std::get_if<Ptr<Texture>>(value);
      GLuint picture = mirrors.Of(texture ? texture->Get() : nullptr);
      glActiveTexture(GLenum(GL_TEXTURE0 + property.Unit));
      glBindTexture(GL_TEXTURE_2D, picture);
    } else if (auto* number = std::get_if<float>(value)) {
      if (property.Type == GL_FLOAT)
        glUniform1f(property.Location, *number);
      else
        glUniform4f(property.Location, *number, *number, *number, *number);
    } else if (auto* matrix = std::get_if<Mat4>(value)) {
      if (property.Type == GL_FLOAT_MAT4) glUniformMatrix4fv(property.Location, 1, GL_FALSE, &matrix->Columns[0].X);
    } else if (auto* list = std::get_if<std::vector<Vec4>>(value)) {
      if (property.Type == GL_FLOAT_VEC4 && !list->empty())
        glUniform4fv(property.Location, std::min(property.Count, GLint(list->size())), &(*list)[0].X);
    } else {
      auto* color = std::get_if<Color>(value);
      auto* vector = std::get_if<Vec4>(value);
      const float* four = color ? &color->R : vector ? &vector->X : nullptr;
      if (four && property.Type == GL_FLOAT_VEC4) glUniform4fv(property.Location, 1, four);
      if (four && property.Type == GL_FLOAT) glUniform1f(property.Location, four[0]);
    }
  }
}

const GlProgram& GlPrograms::Get(std::string_view file, int pass, uint32_t variant) {
  Key key{std::string(file), pass, variant & _texts.VariantsOf(file)};
  auto found = _programs.find(key);
  if (found == _programs.end()) found = _programs.emplace(key, Compile(file, pass, key.Variant)).first;
  return found->second;
}

GLuint GlPrograms::Compile(std::string_view file, int pass, uint32_t variant) {
  GLuint program = glCreateProgram();
  auto check = [&](auto get, auto log, GLuint object, GLenum what) {
    GLint fine = 0;
    get(object, what, &fine);
    if (fine) return;
    char text[2048] = "";
    log(object, sizeof text, nullptr, text);
    throw std::runtime_error(fmt::format("shader {}, pass {}, variant {}: {}", file, pass, variant, text));
  };
  for (auto stage : {ShaderStage::Vertex, ShaderStage::Fragment}) {
    std::string text = _texts.Assemble(file, stage, pass, variant, _flavour);
    const char* start = text.c_str();
    GLuint shader = glCreateShader(stage == ShaderStage::Vertex ? GL_VERTEX_SHADER : GL_FRAGMENT_SHADER);
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    check(glGetShaderiv, glGetShaderInfoLog, shader, GL_COMPILE_STATUS);
    glAttachShader(program, shader);
    glDeleteShader(shader);
  }
  glLinkProgram(program);
  check(glGetProgramiv, glGetProgramInfoLog, program, GL_LINK_STATUS);
  return program;
}
