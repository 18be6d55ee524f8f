#include "engine/platform/services/desktop_system.hpp"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <system_error>
#include <thread>

#include "engine/platform/files.hpp"

void DesktopClipboard::SetText(std::string text) {
  if (Reachable) Reachable->SetText(text);
  ClipboardClient::SetText(std::move(text));
}

std::string DesktopClipboard::Text() const { return Reachable ? Reachable->Text() : ClipboardClient::Text(); }

Task<> DesktopShare::Share(std::string text, std::filesystem::path file) {
  _clipboard.SetText(file.empty() ? text : text.empty() ? file.string() : text + "\n" + file.string());
  co_return;
}

void DesktopLinks::Open(std::string_view url) {
  if (!url.starts_with("https://") && !url.starts_with("http://") && !url.starts_with("mailto:")) return;
  std::string program = "xdg-open", address(url);
  char* arguments[] = {program.data(), address.data(), nullptr};  // no shell interprets the address
  pid_t opener;
  if (int error = posix_spawnp(&opener, program.c_str(), nullptr, nullptr, arguments, environ))
    throw std::system_error(error, std::generic_category(), program);
  std::thread([opener] { waitpid(opener, nullptr, 0); }).detach();
}

void DesktopRestart::Restart() {
  std::string line = Files::Read("/proc/self/cmdline").value_or("");
  std::vector<char*> arguments;
  for (size_t at = 0; at < line.size(); at = line.find('\0', at) + 1) arguments.push_back(line.data() + at);
  arguments.push_back(nullptr);
  close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
  execv("/proc/self/exe", arguments.data());
  throw std::system_error(errno, std::generic_category(), "can't restart");
}
