// A font: the shapes of its characters, and who helps out where it has none.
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
  float LineHeight = 0;              // as a share of the size; 0: as the file says
  Ptr<Font> Bold;                    // none: <b> changes nothing
  std::vector<Ptr<Font>> Fallbacks;  // for characters that it doesn't have, in their order

  // From the baseline, as a share of the size. Capitals stand in the middle between the two.
  float Ascent() const { return _ascent; }
  float Descent() const { return _descent; }

  static Ptr<Font> Open(const std::string& path);  // throws std::runtime_error for what is no font
  static Ptr<Font> Standard();                     // the theme's, or the first there is; throws without one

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
