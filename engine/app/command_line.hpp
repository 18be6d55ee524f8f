// How the program is started: `game --headless --frames 600`.
#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

struct CommandLine {
  bool Help = false;
  bool Headless = false;           // no window, graphics card or sound; time steps as fast as it can
  bool Strict = false;             // what is missing is an error: engine/core/strict.hpp
  bool Cull = false;               // without a window too, figures are posed and culled by what the cameras see
  bool Sound = false;              // a headless run opens the sound card, for who measures what that takes
  double Fps = 60;                 // of headless runs, whose frames all have one length
  std::optional<uint64_t> Frames;  // the end, in frames
  std::optional<double> Seconds;   // and in game time
  int Width = 1280, Height = 720;  // of the picture
  bool HasSize = false;            // else a window fills the screen
  int Notch = 0;                   // pixels at its left and its right edge that count as hidden
  std::filesystem::path Data;      // where saves go; empty: the usual place
  std::filesystem::path Content = "content";
  std::optional<uint64_t> Seed;      // of the shared random source
  std::optional<uint32_t> Start;     // which one this is on its saves; with it new GUIDs follow the seed too
  std::filesystem::path Screenshot;  // gets the last frame
  std::filesystem::path Log;

  // Throws std::runtime_error with a sentence for people. `--set KEY=VALUE` is left to PlatformSettings.
  static CommandLine Parse(int count, const char* const* arguments);
  static std::string HelpText();
};
