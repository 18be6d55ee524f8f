// The server to which progress is exported, on this machine.
#pragma once
#include "engine/platform/platform_host.hpp"
#include "tests/support/loopback_server.hpp"

// Answers over a loopback server as a sign-up service and a document store in one. A sign-up hands
// out Token; requests that carry the expected token store their body on PUT and get back what is
// kept under their path, or null. Lock guards the requests' work on the shared fields, and ServeTo
// points a host's settings at this server.
struct MigrationDatabase {
  std::mutex Lock;
  std::map<std::string, std::string> Documents;
  std::string Token = "to.ken";  // that the server hands out
  int SignUps = 0;
  LoopbackServer Server{[this](const LoopbackRequest& request) -> LoopbackAnswer {
    std::lock_guard guard(Lock);
    if (request.Target == "/v1/accounts:signUp?key=web-key" && request.Body == R"({"returnSecureToken":true})") {
      ++SignUps;
      return LoopbackAnswer{.Body = R"({"expiresIn":"3600","idToken":")" + Token + "\"}"};
    }
    // The accepted token is fixed, so a test that changes Token hands out one that gets a 401
    // here.
    if (!request.Target.ends_with(".json?auth=to.ken")) return {.Status = 401};
    const std::string path = request.Target.substr(0, request.Target.find('?'));
    if (request.Method == "PUT") Documents[path] = request.Body;
    return {.Body = Documents.contains(path) ? Documents[path] : "null"};
  }};
  std::string& Document(Guid code) { return Documents["/saves-migration/" + code.ToString() + ".json"]; }
  void ServeTo(PlatformHost& host) const {
    host.Settings.Set("migration-database", Server.Url("/"));
    host.Settings.Set("identity-server", Server.Url(""));
    host.Settings.Set("identity-api-key", "web-key");
  }
};
