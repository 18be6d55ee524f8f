// Copies texts to the clipboard, and shares texts and pictures through the device's share sheet.
#pragma once
#include <filesystem>
#include <string>

#include "engine/core/task.hpp"

class ClipboardClient;
class ShareClient;
class Texture;
struct PlatformHost;

// The tasks end when the sheet has closed, whatever was chosen. A desktop has no sheet: there, the text and the path of
// the picture are copied to the clipboard.
class IShareProvider : public Entity {
 public:
  virtual void CopyToClipboard(std::string text) = 0;
  virtual Task<> ShareText(std::string text) = 0;
  virtual Task<> ShareImage(Ptr<Texture> image, std::string text) = 0;  // the text may be empty
};

class MobileShareProvider : public IShareProvider {
 public:
  explicit MobileShareProvider(PlatformHost& host);

  void CopyToClipboard(std::string text) override;
  Task<> ShareText(std::string text) override;
  Task<> ShareImage(Ptr<Texture> image, std::string text) override;

 private:
  Ref<ClipboardClient> _clipboard;
  Ref<ShareClient> _sheet;
  const std::filesystem::path _picture;  // the file of the shared picture; each new one overwrites it
};
