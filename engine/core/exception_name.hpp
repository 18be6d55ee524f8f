// What kind of error an exception is, for messages and reports.
#pragma once
#include <exception>
#include <string>

std::string ExceptionName(const std::exception& error);  // the name of its class, without namespaces: "runtime_error"
