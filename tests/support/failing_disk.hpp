// A disk that fails, or a program that is killed, at a chosen change of a file.
#pragma once
#include <atomic>

#include "engine/platform/files.hpp"

struct Killed {};  // no std::exception: a dead program logs nothing and goes on with nothing

struct FullDisk {  // every change fails, for as long as this lives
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

  // The n-th change from now on, counted from 0, fails as on a full disk. If it kills, no later one happens either.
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

  static bool Struck() { return _struck; }  // false: there were fewer changes

  // Runs `work` once for every change it makes, with the fault there, and `check` after each.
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
