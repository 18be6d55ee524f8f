// A disk that fails, or a program that is killed, at a chosen change of a file.
#pragma once
#include <atomic>

#include "engine/platform/files.hpp"

struct Killed {};  // not a std::exception, so handlers of disk errors don't catch it: a dead program does nothing more

struct FullDisk {  // every change of a file fails while this object exists
  FullDisk() {
    Files::BeforeChange = [] {
      throw std::filesystem::filesystem_error("disk full", std::make_error_code(std::errc::no_space_on_device));
    };
  }
  ~FullDisk() { Files::BeforeChange = nullptr; }
  FullDisk(const FullDisk&) = delete;
};

class FailingDisk {
 public:
  enum Fault { Fails, Kills };

  // With Fails, the n-th change of a file from now on, counted from 0, fails as on a full disk. With Kills, this change
  // and all later ones throw Killed, as if the program had been killed there.
  FailingDisk(int n, Fault fault) {
    _left = n;
    _kills = fault == Kills;
    _struck = false;
    Files::BeforeChange = [] {
      int left = _left--;
      if (left > 0 || (left < 0 && !_kills)) return;
      _struck = true;
      if (_kills) throw Killed{};
      throw std::filesystem::filesystem_error("disk full", std::make_error_code(std::errc::no_space_on_device));
    };
  }
  ~FailingDisk() { Files::BeforeChange = nullptr; }
  FailingDisk(const FailingDisk&) = delete;

  static bool Struck() { return _struck; }  // whether the fault has occurred; false if there were too few changes

  // Runs `work` many times: first its first change fails, then its second, and so on until no change fails. Calls
  // `prepare` before each run and `check` after it.
  template <class Prepare, class Work, class Check>
  static void AtEveryChange(Fault fault, Prepare prepare, Work work, Check check) {
    for (int n = 0;; ++n) {
      prepare();
      bool struck;
      {
        FailingDisk disk(n, fault);
        try {
          work();
        } catch (const Killed&) {
        } catch (const std::exception&) {}
        struck = Struck();
      }
      check();
      if (!struck) return;
    }
  }

 private:
  static inline std::atomic<int> _left;
  static inline std::atomic<bool> _kills, _struck;
};
