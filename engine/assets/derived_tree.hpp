// A base of templates whose objects are derived from a shorter description, as a figure's are from its bones.
#pragma once
#include <string>

class ContentReader;
class DataReader;
class JsonNode;
class Template;

struct DerivedTree {
  virtual ~DerivedTree() = default;

  // Reads the record, except for its headers and "root", and returns the root object as JSON. The "root" records of the
  // templates that it extends, and then its own, are applied on top of that.
  virtual std::string Derive(const JsonNode& record, Template* base, ContentReader& content, DataReader& reader) = 0;
};
