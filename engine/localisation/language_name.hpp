// What a language calls itself.
#pragma once
#include <string>

struct Locale;

std::string NativeName(const Locale& locale);  // "Deutsch", "简体中文"
