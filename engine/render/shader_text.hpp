// Puts the texts of shaders together for both kinds of OpenGL. Needs no graphics card, so that tests can check them
// all.
#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace ShaderVariant {  // what a program is compiled with, besides its pass
inline constexpr uint32_t Skinned = 1, SmoothSkin = 2, Shadows = 4, SoftShadows = 8, Lamps = 16, Textured = 32,
                          Polished = 64, Masked = 128, Pictures = 256;
inline constexpr std::string_view Words[]{"SKINNED",  "SMOOTH_SKIN", "SHADOWS", "SOFT_SHADOWS", "LAMPS",
                                          "TEXTURED", "POLISHED",    "MASKED",  "PICTURES"};
}  // namespace ShaderVariant

enum class ShaderStage : uint8_t { Vertex, Fragment };
enum class GlFlavour : uint8_t { Es3, Core33 };

class ShaderTexts {
 public:
  explicit ShaderTexts(std::filesystem::path folder) : _folder(std::move(folder)) {}

  // Throws std::runtime_error for a file that isn't there.
  std::string Assemble(std::string_view file, ShaderStage stage, int pass, uint32_t variant, GlFlavour flavour);
  uint32_t VariantsOf(std::string_view file) { return Read(file).Variants; }  // the bits that this shader uses

 private:
  struct Known {
    std::string Text;  // with what it includes
    uint32_t Variants;
  };
  const Known& Read(std::string_view file);
  std::filesystem::path _folder;
  std::map<std::string, Known, std::less<>> _files;
};
