#include "engine/platform/services/event_file.hpp"

#include "engine/core/date_time.hpp"
#include "engine/core/guarded.hpp"
#include "engine/platform/files.hpp"

void EventFile::Add(std::string_view kind, std::string_view name, const NamedValues& values) {
  Guarded([&] {
    std::error_code isMissing;
    if (auto size = std::filesystem::file_size(_file, isMissing); !isMissing && int64_t(size) >= _maxBytes)
      Files::Move(_file, _file.string() + ".old");
    int64_t time = int64_t((DateTime::UtcNow() - DateTime::UnixEpoch()).TotalMilliseconds());
    Files::Append(_file, fmt::format("{{\"time\":{},\"kind\":{},\"name\":{},\"values\":{}}}\n", time,
                                     PlainJson::Quoted(kind), PlainJson::Quoted(name), PlainJson::Write(values)));
  });
}
