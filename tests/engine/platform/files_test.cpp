/*
 * Breaks off writes by failing disks and by real kills, and then reads what is left. A save goes
 * through three files: the new text is flushed to Next, and then Next takes the place of File
 * while the old text becomes Backup. At any moment File must hold a whole text, the old or the new
 * one. The remaining tests cover refusals, file names and free space.
 */
#include "engine/platform/files.hpp"

#include <sys/wait.h>
#include <unistd.h>

#include "tests/support/failing_disk.hpp"
#include "tests/support/temp_folder.hpp"

namespace {
// The number at the end tells which letter must fill the 40,000 places before it, so IsWhole can
// recognise a torn or mixed text without knowing which one to expect. It checks the length first,
// as there must be a number to parse.
std::string TextOf(int number) { return std::string(40'000, char('a' + number % 26)) + std::to_string(number); }
bool IsWhole(const std::string& text) { return text.size() > 40'000 && text == TextOf(std::stoi(text.substr(40'000))); }

struct Save {
  // Has to stay the first member, because the paths below are built from it.
  TempFolder Folder;
  Files::Path File = Folder / "save", Next = Folder / "save_next", Backup = Folder / "save_backup";
  void Write(int number) {
    Files::WriteFlushed(Next, TextOf(number));
    Files::ReplaceKeepingBackup(Next, File, Backup);
  }
};
}  // namespace

TEST(Files, AKillAtAnyMomentLeavesTheOldTextOrTheNew) {
  Save save;
  for (auto fault : {FailingDisk::Fails, FailingDisk::Kills}) {
    int last = 0;
    FailingDisk::AtEveryChange(
        fault,
        [&] {  // after a crash, this has to work with what the crash left behind
          Files::WriteAtomically(save.File, TextOf(1));
          save.Write(2);
        },
        [&] { save.Write(3); },
        [&] {
          // If it isn't the new text, the next line demands exactly the old one, so a torn text
          // fails.
          last = *Files::Read(save.File) == TextOf(3) ? 3 : 2;
          EXPECT_EQ(*Files::Read(save.File), TextOf(last));
          // The backup may hold 1 or 2, depending on how far the write came, but it must be whole.
          EXPECT_TRUE(IsWhole(*Files::Read(save.Backup)));
        });
    // What the last check saw: in the end the write must have gone through.
    EXPECT_EQ(last, 3);
    EXPECT_EQ(*Files::Read(save.Backup), TextOf(2));
    EXPECT_FALSE(std::filesystem::exists(save.Next));

    FailingDisk::AtEveryChange(
        fault, [&] { Files::WriteAtomically(save.File, TextOf(4)); },
        [&] { Files::WriteAtomically(save.File, TextOf(5)); },
        [&] {
          last = *Files::Read(save.File) == TextOf(5) ? 5 : 4;
          EXPECT_EQ(*Files::Read(save.File), TextOf(last));
        });
    EXPECT_EQ(last, 5);
  }
}

TEST(Files, ACrashBetweenBackupAndReplacementTiesTheTwoNoLonger) {
  Save save;
  Files::WriteFlushed(save.File, TextOf(1));
  // Two names for one file, as a crash halfway through a replacement can leave them. Writing into
  // that file in place would change the backup as well.
  std::filesystem::create_hard_link(save.File, save.Backup);
  Files::WriteFlushed(save.File, TextOf(2));
  EXPECT_EQ(*Files::Read(save.Backup), TextOf(1));

  std::filesystem::remove(save.Backup);
  std::filesystem::create_hard_link(save.File, save.Backup);
  // Under POSIX, renaming one of two such names to the other does nothing and leaves both, so the
  // replacement must not count on it. Just File and Backup may remain.
  save.Write(3);
  EXPECT_EQ(*Files::Read(save.File), TextOf(3));
  EXPECT_EQ(*Files::Read(save.Backup), TextOf(2));
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(save.Folder.Path), {}), 2);
}

TEST(Files, KilledProgramsLoseNothing) {
  Save save;
  Files::WriteFlushed(save.File, TextOf(0));
  // Fills File and Backup before the first kill, as both are read unchecked below.
  save.Write(1);
  for (int last = 1, run = 0; run < 200; ++run) {
    pid_t child = fork();
    // The child never leaves this loop, so it can't run on into the rest of the test.
    if (!child)
      for (int number = last + 1;; ++number) save.Write(number);
    // Spreads the kills over 0 to 1499 microseconds, to hit different points of a write.
    usleep(useconds_t(run * 37 % 1500));
    kill(child, SIGKILL);
    // Waits until the child is really gone, so that nothing is written while the files are read.
    waitpid(child, nullptr, 0);
    std::string text = *Files::Read(save.File), backup = *Files::Read(save.Backup);
    ASSERT_TRUE(IsWhole(text) && IsWhole(backup));
    int number = std::stoi(text.substr(40'000));
    // The child may have finished several saves or none, but a finished one must never be undone.
    ASSERT_GE(number, last);
    last = number;
  }
}

TEST(Files, WhatCantBeDoneSaysSoAndChangesNothing) {
  Save save;
  // A file that is missing is no error when reading or removing, but a folder in its place is.
  EXPECT_EQ(Files::Read(save.File), std::nullopt);
  EXPECT_FALSE(Files::Remove(save.File));
  EXPECT_THROW(Files::Read(save.Folder.Path), std::filesystem::filesystem_error);
  EXPECT_THROW(Files::Copy(save.File, save.Backup), std::filesystem::filesystem_error);
  EXPECT_THROW(Files::WriteFlushed(save.Folder / "none" / "file", "text"), std::filesystem::filesystem_error);
  Files::WriteFlushed(save.Next, "new");
  // There is no File to keep as a backup, so the call fails and Next must stay as it was.
  EXPECT_THROW(Files::ReplaceKeepingBackup(save.Next, save.File, save.Backup), std::filesystem::filesystem_error);
  EXPECT_EQ(Files::Read(save.Next), "new");
}

TEST(Files, NamesFromOutsideStayInTheirFolder) {
  for (std::string name : {"dungeon_a.bundle", "a b+c", "...", "..a", "Höhle"})
    EXPECT_TRUE(Files::IsPlainName(name)) << name;
  for (std::string name : {"", ".", "..", "a/b", "/a", "..\\a", "a\nb"}) EXPECT_FALSE(Files::IsPlainName(name)) << name;
  // Given with its length, since a plain literal would end at the zero byte and pass just "a".
  EXPECT_FALSE(Files::IsPlainName(std::string("a\0b", 3)));
}

TEST(Files, FreeSpaceOfAFolderThatIsStillToBeMade) {
  TempFolder folder;
  int64_t free = Files::FreeBytes(folder / "saves" / "deep");
  EXPECT_GT(free, 0);
  EXPECT_LT(free, Files::UnknownSpace);
}
