// How the program is started: `game --headless --frames 600`.
#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

struct CommandLine {
  bool Help = false;
  bool Headless = false;           // no window, graphics card or sound; time steps as fast as it can
  bool Strict = false;             // a missing sound, picture, state or event is an error: engine/core/strict.hpp
  bool Cull = false;               // even without a window, figures are posed and culled by what the cameras see
  bool Sound = false;              // a headless run opens the sound card, to measure what that takes
  double Fps = 60;                 // of headless runs, whose frames all have the same length
  std::optional<uint64_t> Frames;  // the run ends after this many frames
  std::optional<double> Seconds;   // or after this many seconds, pauses included
  int Width = 1280, Height = 720;  // of the picture
  bool HasSize = false;            // false: a window fills the screen
  int Notch = 0;                   // pixels at the picture's left and right edge that count as hidden
  std::filesystem::path Data;      // where saves go; empty: the default place
  std::filesystem::path Content = "content";
  std::optional<uint64_t> Seed;      // of the shared random source
  std::optional<uint32_t> Start;     // makes new GUIDs follow the seed; must differ for each start on the same saves
  std::filesystem::path Screenshot;  // the file for a picture of the last frame
  std::filesystem::path Log;

  // Throws std::runtime_error with a message for the user. `--set KEY=VALUE` is left to PlatformSettings.
  static CommandLine Parse(int count, const char* const* arguments);
  static std::string HelpText();
};
