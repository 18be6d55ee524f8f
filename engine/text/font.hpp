// A font: the shapes of its characters, and fallbacks for those that it doesn't have.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset.hpp"

struct FontFile;

class Font : public Asset {
 public:
  std::string File;                  // in the content folder
  float Scale = 1;                   // makes letters of different fonts equally large
  float LineHeight = 0;              // as a share of the font size; 0: taken from the file
  Ptr<Font> Bold;                    // null: <b> changes nothing
  std::vector<Ptr<Font>> Fallbacks;  // searched in this order for characters that the font lacks

  // The distances from the baseline to the top and the bottom of a line, as a share of the font size. Capital letters
  // are centred between them.
  float Ascent() const { return _ascent; }
  float Descent() const { return _descent; }

  static Ptr<Font> Open(const std::string& path);  // throws std::runtime_error if the file isn't a font
  static Ptr<Font> Standard();                     // the theme's font, by default Lato; throws if that is missing

  bool IsUsable() const { return bool(_data); }  // its file could be read
  const FontFile& Data() const { return *_data; }
  void OnLoaded() override;
  void Describe(Fields& f) override;
  Font();
  ~Font() override;

 private:
  void Read(const std::string& path);
  std::unique_ptr<FontFile> _data;
  float _ascent = 0.95f, _descent = 0.25f;
};
