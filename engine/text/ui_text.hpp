// A text on a canvas, in any language. Tags format parts of it:
//
//   <color=red> <color=#b5fffa> <alpha=#88> <size=60%> <b> <i> <u> <s> <mark=#ffff00aa> <link=id> <sprite name="axe">
//
// A tag applies until it is closed, or to the end. An unknown tag is shown as text.
#pragma once
#include <array>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/event.hpp"
#include "engine/core/name.hpp"
#include "engine/text/text_style.hpp"
#include "engine/ui/ui_graphic.hpp"

class Camera;

enum class TextAlign : uint8_t { None, Left = 1, Centre = 2, Right = 4, Justified = 8, Flush = 16, Geometry = 32 };
constexpr TextAlign operator|(TextAlign a, TextAlign b) { return TextAlign(uint8_t(a) | uint8_t(b)); }
constexpr TextAlign operator&(TextAlign a, TextAlign b) { return TextAlign(uint8_t(a) & uint8_t(b)); }
enum class TextPlace : uint8_t { Top, Middle, Bottom };

// A glyph on the screen, in the units of the label. Code may move and tint it, then call ShowGlyphs.
struct TextGlyph {
  std::array<Vec2, 4> Corners;  // lower left, upper left, upper right, lower right
  std::array<Color32, 4> Tints;
  float Baseline = 0;
  uint32_t Character = 0;  // its index in the text without tags
  bool Visible = false;    // false for spaces
};

class ShapedText;
struct TextLine;

class UiText : public UiGraphic, public ILayoutWish {
 public:
  const std::string& Text() const { return _text; }
  void SetText(std::string_view text);  // does nothing if the text is the same
  std::string PlainText() const;        // without tags and sprites

  // The name of a text style in the theme. SetFont, SetSize and SetSizeRange override parts of that style.
  Name Style() const { return _style; }
  void SetStyle(Name style);
  void SetFont(Ptr<Font> font);
  const Ptr<Font>& UsedFont() const;
  void SetSize(float size);
  void SetSizeRange(float least, float most);  // takes the largest size that fits; equal values switch this off
  float UsedSize() const;

  TextAlign Align() const { return _align; }
  void SetAlign(TextAlign align);
  void SetPlace(TextPlace place);
  bool IsRightToLeft() const { return _rightToLeft; }
  void SetRightToLeft(bool rightToLeft);  // the base direction, which punctuation at the end of the text follows
  bool Wraps() const { return _wraps; }
  void SetTags(bool read);  // false: tags are shown as text

  // Returns the width and height of `text` in this label's style and largest font size, with lines at most `width`
  // wide.
  Vec2 Preferred(std::string_view text, float width = Infinity) const;
  Vec2 Preferred(float width = Infinity) const { return Preferred(_text, width); }

  std::span<TextGlyph> Glyphs();  // in reading order
  // Call it after changing glyphs. A new text or size resets them; a new tint resets only their Tints.
  void ShowGlyphs();
  Rect Bounds();                         // the box around all visible glyphs
  void Regenerate();                     // lays out the text at once, even while it is inactive
  static inline Event<UiText&> Changed;  // raised when the glyphs of a text were rebuilt

  std::optional<std::string_view> LinkAt(Vec2 screen, const Camera* camera = nullptr);
  Vec2 CaretAt(size_t byte);  // on the baseline in front of that byte of the text, in the units of the label
  size_t ByteAt(Vec2 point);  // the byte whose caret is nearest
  float LineHeight() const;   // in the units of the label

  void BuildMesh(UiDrawing& mesh) override;
  bool FitsPixels() const override { return true; }
  LayoutSize MeasureX() override;
  LayoutSize MeasureY() override;
  void Describe(Fields& f) override;
  void Validate(Checker& check) const override;
  UiText();
  ~UiText() override;

 private:
  struct Shown;
  template <class T> void Set(T& field, const T& value);
  void Renew();  // its text or look has changed
  const TextStyle& Look() const;
  void Shape(ShapedText& to, std::string_view text) const;
  const ShapedText& Own() const;
  Vec2 Measure(ShapedText& text, float size, float width) const;
  float LargestSize() const;
  float FittingSize(Vec2 room) const;
  void LayOut();
  void PlaceLine(const TextLine& line, float left, float width, float baseline, float size);
  void AddGlyphs(uint32_t cluster, Vec2 pen, float size);
  void AddBars(const TextLine& line, float baseline, float size);
  void Dye();

  std::string _text;
  Name _style = "text";
  Ptr<Font> _font;
  float _size = 0, _least = 0, _most = 0;
  TextAlign _align = TextAlign::Left;
  TextPlace _place = TextPlace::Middle;
  bool _rightToLeft = false, _wraps = true, _readsTags = true;
  std::unique_ptr<Shown> _shown;
};
