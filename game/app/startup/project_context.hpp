// One run of the game. It provides the PlatformHost for as long as it exists, and the services once the game has
// booted.
#pragma once

class Template;
struct PlatformHost;

// Made before the start-up routines run, and destroyed after the last scene.
class ProjectContext {
 public:
  enum class Start {
    ByBoot,
    // Services before the first scene, for a scene that is opened directly. No save is read or written before
    // ServicesInitializer::InitializeAsync.
    AtOnce,
  };
  ProjectContext(PlatformHost& host, Start start);
  ProjectContext(const ProjectContext&) = delete;
  ~ProjectContext();

  static void Install(const Template& context);  // creates the services; `context` must have a BootstrapInstaller
};
