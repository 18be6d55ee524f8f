// Buttons that lead out of the game: to its store and web pages, its community, and bug reports.
#pragma once
#include "engine/core/ref.hpp"
#include "engine/core/task.hpp"

class UiButton;

struct MailData {
  std::string Email, Title, Body;
};

namespace MailTo {
std::string GetMailToUrl(const MailData& mail);
}

// Opens the address after 0.25 s. The button is disabled until then, so a double tap opens it only once.
Task<> OpenLinkOnce(Ref<UiButton> button, std::string address);
