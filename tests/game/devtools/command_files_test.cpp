/*
 * Polls for a command file three times on a failing disk and once on a working one: first no lines
 * and a single warning, then the line itself.
 */
#include "game/devtools/remote/command_files.hpp"

#include "tests/logged.hpp"
#include "tests/support/failing_disk.hpp"
#include "tests/support/temp_folder.hpp"

TEST(CommandFiles, OneThatCannotBeTakenIsToldOnceAndRunsWhenItCan) {
  const TempFolder folder;
  Files::Append(folder / "remote-command-1.cmd", "1 quit");
  // Kept between the polls, so that three failures give one warning.
  std::set<std::filesystem::path> stuck;
  for (int poll = 0; poll < 3; ++poll) {
    const FailingDisk disk(0, FailingDisk::Fails);
    EXPECT_THAT(CommandFiles::TakeLines(folder.Path, stuck), testing::IsEmpty());
  }
  EXPECT_THAT(TakeWarnings(), testing::ElementsAre(testing::HasSubstr("could not take")));
  EXPECT_THAT(CommandFiles::TakeLines(folder.Path, stuck), testing::ElementsAre("1 quit"));
}
