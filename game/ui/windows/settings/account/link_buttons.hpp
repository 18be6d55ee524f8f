// Buttons that lead out of the game: to its pages, its players and its makers.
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

// Opens the address after a moment in which the button takes no second tap.
Task<> OpenLinkOnce(Ref<UiButton> button, std::string address);
