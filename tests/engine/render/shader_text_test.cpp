/*
 * Writes the assembled text of each shader pass to files of its own, by variant, flavour and
 * stage, and runs the validator once over them all. The command line grows as the files are
 * written, so the folder must last until that call.
 */
#include "engine/render/shader_text.hpp"

#include <fstream>

#include "engine/render/shader.hpp"
#include "tests/support/temp_folder.hpp"

// Each shader with all its passes, plain and with everything switched on, for both kinds of OpenGL.
TEST(ShaderText, EveryShaderPassesTheValidator) {
  ShaderTexts texts("content/shaders");
  TempFolder folder;
  std::string command = "glslangValidator";
  int count = 0;
  auto write = [&](std::string_view file, size_t pass, uint32_t variant) {
    for (auto flavour : {GlFlavour::Es3, GlFlavour::Core33})
      for (auto stage : {ShaderStage::Vertex, ShaderStage::Fragment}) {
        // The validator tells the stage from the file's ending.
        auto path = folder / fmt::format("{}-{}-{}-{}.{}", file, pass, variant, EnumName(flavour),
                                         stage == ShaderStage::Vertex ? "vert" : "frag");
        std::ofstream(path) << texts.Assemble(file, stage, int(pass), variant, flavour);
        command += " " + path.string();
        ++count;
      }
  };
  for (auto& shader : Shaders::All())
    for (size_t pass = 0; pass < shader.Passes.size(); ++pass)
      for (uint32_t variant : {0u, texts.VariantsOf(shader.File)}) write(shader.File, pass, variant);
  for (uint32_t variant : {0u, texts.VariantsOf("depth")}) write("depth", 0, variant);
  ASSERT_GT(count, 100);
  // What the validator says goes to a file, which is shown only if it fails.
  EXPECT_EQ(std::system((command + " > " + (folder / "said").string()).c_str()), 0)
      << std::ifstream(folder / "said").rdbuf();
}
