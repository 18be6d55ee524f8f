// One run of the game. It provides the PlatformHost for as long as it exists, and the services once the game has
// booted.
#pragma once

class Template;
struct PlatformHost;

// Made before the start-up routines run, and gone after the last scene.
class ProjectContext {
 public:
  enum class Start {
    ByBoot,
    AtOnce,  // before the first scene, for one that is opened by hand; no save is read or written then
  };
  ProjectContext(PlatformHost& host, Start start);
  ProjectContext(const ProjectContext&) = delete;
  ~ProjectContext();

  static void Install(const Template& context);  // whose root has the BootstrapInstaller
};
