/*
 * Passes texts to the clipboard and the share sheet. A picture is first written as a PNG file,
 * because the sheet is given a path and not pixels.
 */
#include "game/platform/device/share_provider.hpp"

#include "engine/core/workers.hpp"
#include "engine/platform/files.hpp"
#include "engine/platform/platform_host.hpp"
#include "engine/render/picture_file.hpp"
#include "engine/render/render_port.hpp"
#include "engine/render/texture.hpp"

MobileShareProvider::MobileShareProvider(PlatformHost& host)
    : _clipboard(host.Clipboard.get()), _sheet(host.Share.get()), _picture(host.Paths.Cache / "shared img.png") {}

void MobileShareProvider::CopyToClipboard(std::string text) { _clipboard->SetText(std::move(text)); }

Task<> MobileShareProvider::ShareText(std::string text) { return _sheet->Share(std::move(text)); }

Task<> MobileShareProvider::ShareImage(Ptr<Texture> image, std::string text) {
  // A target isn't loaded: its pixels are read back through the render port below.
  if (!image->IsTarget() && !image->IsThere()) co_await image->LoadContent();
  auto pixels = image->IsTarget() ? Render::Port().Read(&*image) : image->Pixels();
  // The lambda owns the pixels and its copies of path and size, so the worker needs neither the
  // texture nor this object.
  co_await Workers::Run(
      [file = _picture, pixels = std::move(pixels), width = image->Width(), height = image->Height()] {
        Files::WriteAtomically(file, Render::Png(width, height, pixels));
      });
  co_await _sheet->Share(std::move(text), _picture);
}
