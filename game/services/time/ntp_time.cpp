/*
 * Asks time servers for the date with one UDP packet per attempt. The constructor reads the server
 * list and starts the base class's SynchronizeAsync, which calls GetNetworkTime until it gets a
 * time. Failed attempts move _serverIndex through the list.
 */
#include "game/services/time/ntp_time.hpp"

#include <charconv>
#include <ranges>

#include "engine/core/log.hpp"
#include "engine/core/task_groups.hpp"
#include "engine/platform/net/udp_socket.hpp"

namespace {
constexpr size_t PacketSize = 48, TransmitSeconds = 40, TransmitFraction = 44;
// In bits 00 011 011: no leap warning, version 3, mode 3 for a client.
constexpr char ClientOfVersion3 = 0x1B;

uint64_t BigEndian32(std::string_view bytes, size_t at) {
  uint64_t value = 0;
  // Without the cast, a byte from 0x80 up could be negative as a char and would overwrite the
  // higher bits. The bytes 0, 0, 1, 2 give 258.
  for (char byte : bytes.substr(at, 4)) value = value << 8 | uint8_t(byte);
  return value;
}

// Returns false if the reply says that the server isn't synchronised itself. Such a server sends a time, too.
bool IsAnswerOfSynchronisedServer(std::string_view reply) {
  constexpr int LeapUnknown = 3, ModeServer = 4, StratumUnsynchronised = 16;
  // The top two bits of the first byte are the leap indicator, the lowest three the mode. 0x1C has
  // leap 0 and mode 4 and can pass; 0xDC has leap 3 and is refused.
  const uint8_t head = uint8_t(reply[0]), stratum = uint8_t(reply[1]);
  return head >> 6 != LeapUnknown && (head & 7) == ModeServer && stratum > 0 && stratum < StratumUnsynchronised;
}
}  // namespace

NTPTimeDateTimeProvider::NTPTimeDateTimeProvider(Preferences& preferences, std::string_view servers)
    : ServerTimeDateTimeProviderBase(preferences) {
  for (auto piece : std::views::split(servers, ',')) {
    const std::string_view address(piece);
    const size_t colon = address.find(':');
    Server& server = _servers.emplace_back(std::string(address.substr(0, colon)));
    // If the text after the colon isn't a number, from_chars leaves Port at its default.
    if (colon != address.npos) std::from_chars(address.begin() + colon + 1, address.end(), server.Port);
  }
  // Started only here, when the list is complete and GetNetworkTime has its override. Without
  // servers no attempt is made, so _servers[_serverIndex] is never read from an empty list.
  if (!_servers.empty()) SynchronizeAsync().Detach();
}

Task<std::optional<DateTime>> NTPTimeDateTimeProvider::GetNetworkTime() {
  auto time = co_await InternalGetNtpTime(_servers[_serverIndex]);
  if (time)
    _retryCount = 0;
  else
    PrepareNextAttempt();
  co_return time;
}

void NTPTimeDateTimeProvider::PrepareNextAttempt() {
  // With two servers A and B that both fail, the attempts go A, A, B, B, A. A single server is
  // simply asked again.
  if (++_retryCount < MaxRetriesPerServer) return;
  _retryCount = 0;
  _serverIndex = (_serverIndex + 1) % _servers.size();
}

// Turns exceptions into nullopt, so that GetNetworkTime still reaches PrepareNextAttempt. A
// missing answer gives nullopt too, without a log entry here.
Task<std::optional<DateTime>> NTPTimeDateTimeProvider::InternalGetNtpTime(Server server) {
  try {
    auto socket = std::make_unique<UdpSocket>();
    co_await socket->Connect(server.Host, server.Port);
    std::string request(PacketSize, '\0');
    request[0] = ClientOfVersion3;
    socket->Send(request);
    Task<Bytes> reply = socket->Receive();
    if (co_await AnsweredWithin(reply, AnswerSeconds, Clock::Unscaled)) co_return ParseData(reply.Result());
  } catch (const std::exception& error) {
    // The object may have been destroyed during a wait, so Alive() must come before
    // FailedBefore(), which reads a member.
    if (Alive() && !FailedBefore()) Log::Info("[NTP] Socket error: {}", error.what());
  }
  co_return std::nullopt;
}

DateTime NTPTimeDateTimeProvider::ParseData(std::string_view reply) {
  if (reply.size() < PacketSize) throw std::runtime_error("the reply is too short");
  uint64_t seconds = BigEndian32(reply, TransmitSeconds);
  if (seconds == 0 || !IsAnswerOfSynchronisedServer(reply))
    throw std::runtime_error("the server doesn't know the time");
  // The 32-bit seconds overflow on 7 February 2036. Values in the upper half are times before that day.
  constexpr uint64_t Half = 1ull << 31, Whole = 1ull << 32;
  // 100 becomes 4294967396, shortly after the overflow, while 3900000000, in 2023, stays as it is.
  // This covers the years from 1968 to 2104.
  if (seconds < Half) seconds += Whole;
  // The fraction counts units of 1/2^32 second: 0x80000000 * 1000 >> 32 is 500 ms. The product
  // needs the 64 bits that BigEndian32 returns.
  const uint64_t milliseconds = seconds * 1000 + (BigEndian32(reply, TransmitFraction) * 1000 >> 32);
  return DateTime(1900, 1, 1).WithKind(DateTimeKind::Utc) +
         TimeSpan(int64_t(milliseconds) * TimeSpan::TicksPerMillisecond);
}
