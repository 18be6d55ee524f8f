/*
 * Assembles a program's source from a header of #version and #define lines and the text of its
 * file, with includes already put in. Read() loads a file once and keeps it by name, so later
 * changes on disk don't show.
 */
#include "engine/render/shader_text.hpp"

#include <fmt/format.h>

#include <fstream>
#include <sstream>
#include <stdexcept>

// Bit i stands for Words[i], so the list must keep the order of the constants: "SHADOWS" is at
// index 2 and gives 4. Words tested in another way than with #ifdef are not found.
static uint32_t VariantsIn(const std::string& text) {
  uint32_t used = 0;
  for (size_t i = 0; i < std::size(ShaderVariant::Words); ++i)
    if (text.contains(fmt::format("#ifdef {}", ShaderVariant::Words[i]))) used |= 1u << i;
  return used;
}

const ShaderTexts::Known& ShaderTexts::Read(std::string_view file) {
  if (auto known = _files.find(file); known != _files.end()) return known->second;
  auto path = _folder / fmt::format("{}.glsl", file);
  std::ifstream stream(path);
  if (!stream) throw std::runtime_error(fmt::format("no shader {}", path.string()));
  std::string text, line;
  while (std::getline(stream, line)) {
    constexpr std::string_view Include = "#include \"";
    if (line.starts_with(Include)) {
      auto end = line.find(".glsl", Include.size());
      // Includes are read recursively and kept as files of their own, so their variants count for
      // the including file too.
      text += Read(std::string_view(line).substr(Include.size(), end - Include.size())).Text;
    } else
      text += line + '\n';
  }
  return _files[std::string(file)] = {text, VariantsIn(text)};
}

std::string ShaderTexts::Assemble(std::string_view file, ShaderStage stage, int pass, uint32_t variant,
                                  GlFlavour flavour) {
  // GLSL wants #version before everything else, so the defines follow it.
  std::string text = flavour == GlFlavour::Es3
                         ? "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2D;\n"
                         : "#version 330 core\n";
  if (stage == ShaderStage::Vertex) text += "#define VERTEX\n";
  text += fmt::format("#define PASS {}\n", pass);
  for (size_t i = 0; i < std::size(ShaderVariant::Words); ++i)
    if (variant >> i & 1) text += fmt::format("#define {}\n", ShaderVariant::Words[i]);
  return text + Read(file).Text;
}
