// For a kind of template whose objects follow from a shorter description, as a figure's do from its bones.
#pragma once
#include <string>

class ContentReader;
class DataReader;
class JsonNode;
class Template;

struct DerivedTree {
  virtual ~DerivedTree() = default;

  // Reads all of the record but its headers and "root", and returns the record of the root object as JSON. The "root"s
  // of the templates that it extends, and its own, are then laid over that.
  virtual std::string Derive(const JsonNode& record, Template* base, ContentReader& content, DataReader& reader) = 0;
};
