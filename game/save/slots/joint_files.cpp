#include "game/save/slots/joint_files.hpp"

#include <algorithm>
#include <ranges>

#include "engine/platform/files.hpp"

ILocalStorage& JointFiles::Add(std::unique_ptr<ILocalStorage> slot) {
  return *_slots.emplace_back(std::move(slot)).File;
}

bool JointFiles::Counts(const Moment& moment, const Moment::Text& text) const {
  const auto slot = std::ranges::find(_slots, text.Slot, [](const Slot& one) { return one.File.get(); });
  return moment.Number > slot->ForgottenUpTo;
}

void JointFiles::Write(const Moment& moment) {
  std::lock_guard guard(_lock);
  if (moment.Number <= _written) return;
  UseNoted();
  std::vector<const Moment::Text*> texts;
  for (auto& text : moment.Texts)
    if (Counts(moment, text)) texts.push_back(&text);

  if (texts.size() == 1) {
    texts.front()->Slot->Save(texts.front()->Json);
  } else if (!texts.empty()) {
    std::string names;
    for (auto* text : texts) names += text->Slot->Prepare(text->Json) + "\n";
    _mayBeNoted = true;
    Files::WriteAtomically(_note, names);
    UseNoted();
  }
  _written = moment.Number;
}

void JointFiles::UseNoted() {
  if (!_mayBeNoted) return;
  if (const auto names = Files::Read(_note)) {
    for (auto line : std::views::split(*names, '\n')) {
      const std::string name(line.begin(), line.end());
      for (auto& slot : _slots)
        if (name.starts_with(slot.File->Id())) slot.File->UsePrepared(name);
    }
    Files::Remove(_note);
  }
  _mayBeNoted = false;
}

void JointFiles::FinishWrite() {
  std::lock_guard guard(_lock);
  UseNoted();
}

void JointFiles::Forget(ILocalStorage& slot, int moment) {
  std::lock_guard guard(_lock);
  std::ranges::find(_slots, &slot, [](const Slot& one) { return one.File.get(); })->ForgottenUpTo = moment;
}
