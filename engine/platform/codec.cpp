/*
 * Converts bytes and texts between the forms that files, servers and saves use: digests, Base64,
 * gzip, UTF-16, PNG and enciphered text. Apart from DesCipher, which holds one OpenSSL context for
 * each direction behind a lock, the functions keep no state between calls. Enciphering chains the
 * others: UTF-8 to UTF-16 bytes, through the cipher, then to Base64; deciphering takes the same
 * steps backwards. Damaged Base64, gzip or cipher data ends in Damaged, while ill-formed text is
 * mended with U+FFFD.
 */
#include "engine/platform/codec.hpp"

#include <openssl/crypto.h>
#include <openssl/err.h>
#include <openssl/evp.h>
#include <unicode/ustring.h>
#include <zlib.h>

#include <bit>
#include <cstring>
#include <fstream>
#include <limits>
#include <stdexcept>
#include <vector>

#include "engine/core/workers.hpp"

#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#include <stb/stb_image_write.h>

static_assert(std::endian::native == std::endian::little, "UTF-16 text is copied as it lies in memory");

namespace {

// Initialised here, on the main thread: if a worker were the first to use the library, its error state would never be
// freed.
[[maybe_unused]] const int cryptoIsReady = OPENSSL_init_crypto(OPENSSL_INIT_LOAD_CONFIG, nullptr);

[[noreturn]] void Damaged(const char* what) {
  ERR_clear_error();  // otherwise later OpenSSL code on this thread could mistake it for its own error
  throw std::runtime_error(what);
}

const uint8_t* Raw(std::string_view bytes) { return reinterpret_cast<const uint8_t*>(bytes.data()); }
uint8_t* Raw(std::string& bytes) { return reinterpret_cast<uint8_t*>(bytes.data()); }
// Stopping at a quarter of the range leaves room for results that grow, such as Base64, which
// makes 4 characters of 3 bytes.
int SmallSize(std::string_view bytes) {  // the libraries below count in int
  if (bytes.size() > size_t(std::numeric_limits<int>::max()) / 4) throw std::length_error("too long to convert");
  return int(bytes.size());
}

class Md5 {
 public:
  Md5() : _context(EVP_MD_CTX_new(), EVP_MD_CTX_free) {
    if (!_context || !EVP_DigestInit_ex(_context.get(), EVP_md5(), nullptr)) throw std::runtime_error("no MD5 here");
  }
  void Add(std::string_view bytes) { EVP_DigestUpdate(_context.get(), bytes.data(), bytes.size()); }
  // Ends the digest, so one Md5 object gives one result. The high half of a byte comes first: 0x3F
  // becomes "3f".
  std::string Hex() {
    std::array<uint8_t, 16> digest;
    EVP_DigestFinal_ex(_context.get(), digest.data(), nullptr);
    std::string hex;
    for (uint8_t byte : digest) hex += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return hex;
  }

 private:
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> _context;
};

// Frees zlib's state on every way out, also when something throws. The input is only pointed to,
// so it has to outlive the stream. The base starts zeroed, so End finds no state to free if the
// init call failed.
struct ZStream : z_stream {
  int (*End)(z_stream*);
  ZStream(std::string_view input, int (*end)(z_stream*)) : z_stream{}, End(end) {
    next_in = const_cast<uint8_t*>(Raw(input));
    avail_in = uInt(SmallSize(input));
  }
  ~ZStream() { End(this); }
};
// 15 is zlib's largest window; adding 16 selects the gzip header and trailer instead of zlib's
// own.
constexpr int GzipWindow = 15 + 16;

}  // namespace

std::string Codec::Md5Hex(std::string_view bytes) {
  Md5 md5;
  md5.Add(bytes);
  return md5.Hex();
}

std::array<uint8_t, 20> Codec::Sha1(std::string_view bytes) {
  std::array<uint8_t, 20> digest;
  if (!EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_sha1(), nullptr))
    throw std::runtime_error("no SHA-1 here");
  return digest;
}

Task<std::string> Codec::Md5HexOfFile(std::filesystem::path file) {
  // The path moves into the job, which may still run when the caller's variables are gone.
  return Workers::Run([file = std::move(file)] {
    std::ifstream in(file, std::ios::binary);
    std::vector<char> buffer(1 << 18);
    Md5 md5;
    // The last read usually comes up short and counts as failed, yet its bytes matter: 300,000
    // bytes arrive as 262,144 and then 37,856.
    while (in.read(buffer.data(), std::streamsize(buffer.size())) || in.gcount() > 0)
      md5.Add({buffer.data(), size_t(in.gcount())});
    // The loop ends the same way after an error, and also if the file never opened. Only the
    // end-of-file mark tells that everything was read.
    if (!in.eof())
      throw std::filesystem::filesystem_error("can't read", file, std::make_error_code(std::errc::io_error));
    return md5.Hex();
  });
}

std::string Codec::Base64(std::string_view bytes) {
  // Every started group of 3 bytes takes 4 characters, and EVP_EncodeBlock adds a zero at the end:
  // 5 bytes need 9 places, of which 8 are kept.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(size_t(EVP_EncodeBlock(Raw(text), Raw(bytes), SmallSize(bytes))));
  return text;
}

Bytes Codec::FromBase64(std::string_view text) {
  std::string packed(text);
  std::erase_if(packed, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
  // EVP_DecodeBlock counts "=" as data, so the surplus is cut at the end: "QQ==" unpacks to 3
  // bytes, of which 1 stays.
  size_t filling = packed.ends_with("==") ? 2 : packed.ends_with('=');
  Bytes bytes(packed.size() / 4 * 3, '\0');
  if (packed.size() % 4 || packed.find('=') < packed.size() - filling ||
      EVP_DecodeBlock(Raw(bytes), Raw(packed), SmallSize(packed)) != int(bytes.size()))
    Damaged("not a Base64 text");
  bytes.resize(bytes.size() - filling);
  return bytes;
}

Bytes Codec::Gzip(std::string_view bytes) {
  ZStream z(bytes, deflateEnd);
  if (deflateInit2(&z, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  // The bound depends on the settings, so it is asked for after the init call. With that much room
  // a single deflate call finishes the data.
  Bytes gzip(deflateBound(&z, z.avail_in), '\0');
  z.next_out = Raw(gzip);
  z.avail_out = uInt(gzip.size());
  deflate(&z, Z_FINISH);
  gzip.resize(z.total_out);
  return gzip;
}

Bytes Codec::Gunzip(std::string_view gzip, size_t maxBytes) {
  ZStream z(gzip, inflateEnd);
  if (inflateInit2(&z, GzipWindow) != Z_OK) throw std::bad_alloc();
  Bytes bytes;
  std::vector<char> buffer(1 << 16);
  for (int state = Z_OK; state != Z_STREAM_END;) {
    z.next_out = reinterpret_cast<uint8_t*>(buffer.data());
    z.avail_out = uInt(buffer.size());
    // When the input ends too early, inflate can't go on and returns Z_BUF_ERROR, so cut data
    // throws instead of looping forever.
    state = inflate(&z, Z_NO_FLUSH);
    if (state != Z_OK && state != Z_STREAM_END) Damaged("damaged or cut gzip data");
    bytes.append(buffer.data(), buffer.size() - z.avail_out);
    // Checked after each piece of at most 64 KB, so the text outgrows the limit by no more than
    // one piece. Exactly maxBytes is still accepted.
    if (bytes.size() > maxBytes) Damaged("gzip data that unpacks to more than expected");
  }
  return bytes;
}

std::u16string Codec::ToUtf16(std::string_view utf8) {
  std::u16string utf16(utf8.size(), u'\0');  // never more units than bytes
  int length = 0;
  UErrorCode error = U_ZERO_ERROR;
  // A result that fills the buffer gets no terminator, which ICU reports as a mere warning; the
  // length is what counts.
  u_strFromUTF8WithSub(utf16.data(), int(utf16.size()), &length, utf8.data(), SmallSize(utf8), 0xFFFD, nullptr, &error);
  utf16.resize(size_t(length));
  return utf16;
}

std::string Codec::ToUtf8(std::u16string_view utf16) {
  // One unit needs at most 3 bytes. A surrogate pair makes 4 bytes from two units, and U+FFFD
  // takes 3.
  std::string utf8(utf16.size() * 3, '\0');
  int length = 0;
  UErrorCode error = U_ZERO_ERROR;
  u_strToUTF8WithSub(utf8.data(), SmallSize(utf8), &length, utf16.data(), int(utf16.size()), 0xFFFD, nullptr, &error);
  utf8.resize(size_t(length));
  return utf8;
}

Bytes Codec::ToUtf16Bytes(std::string_view utf8) {
  std::u16string text = ToUtf16(utf8);
  return Bytes(reinterpret_cast<const char*>(text.data()), text.size() * 2);
}

std::string Codec::FromUtf16Bytes(std::string_view bytes) {
  std::u16string text(bytes.size() / 2, u'\0');
  if (!text.empty()) std::memcpy(text.data(), bytes.data(), text.size() * 2);
  // An odd last byte is half a unit: 5 bytes give two units and this mark.
  if (bytes.size() % 2) text += u'\uFFFD';
  return ToUtf8(text);
}

Bytes Codec::Png(const PixelView& image) {
  // The PNG writer gets a bare pointer and reads Width * Height * 4 bytes, so a 2 by 3 picture
  // must bring exactly 24.
  if (image.Width <= 0 || image.Height <= 0 || image.Rgba.size() != size_t(image.Width) * size_t(image.Height) * 4)
    throw std::invalid_argument("a picture whose pixels don't fill it");
  Bytes png;
  auto write = [](void* to, void* data, int size) {
    static_cast<Bytes*>(to)->append(static_cast<const char*>(data), size_t(size));
  };
  if (!stbi_write_png_to_func(write, &png, image.Width, image.Height, 4, image.Rgba.data(), image.Width * 4))
    throw std::bad_alloc();
  return png;
}

// A cipher that is set up once; each use only rewinds it.
struct Codec::DesCipher::Direction {
  // The context carries the chaining from block to block, so only one text at a time may pass
  // through it.
  std::mutex Lock;
  EVP_CIPHER_CTX* Context = EVP_CIPHER_CTX_new();

  // OpenSSL no longer offers single DES by default. Triple DES with the same key three times gives the same bytes.
  Direction(Block key, Block start, bool encipher) {
    std::array<uint8_t, 24> thrice;
    // Triple DES enciphers, deciphers and enciphers again; with equal keys the second step undoes
    // the first.
    for (size_t i = 0; i < thrice.size(); ++i) thrice[i] = key[i % 8];
    if (!EVP_CipherInit_ex(Context, EVP_des_ede3_cbc(), nullptr, thrice.data(), start.data(), encipher)) {
      // The destructor doesn't run when the constructor throws.
      EVP_CIPHER_CTX_free(Context);
      throw std::runtime_error("no DES here");
    }
  }
  ~Direction() { EVP_CIPHER_CTX_free(Context); }

  Bytes Run(std::string_view in) {
    // Padding adds 1 to 8 bytes, so 16 bytes become 24.
    Bytes out(in.size() + 8, '\0');
    int body = 0, rest = 0;
    std::lock_guard guard(Lock);
    // The nulls and -1 keep cipher, key and direction, and the chaining starts again at the start
    // block. Without this a text would depend on the one before it.
    if (!EVP_CipherInit_ex(Context, nullptr, nullptr, nullptr, nullptr, -1) ||
        !EVP_CipherUpdate(Context, Raw(out), &body, Raw(in), SmallSize(in)) ||
        !EVP_CipherFinal_ex(Context, Raw(out) + body, &rest))
      Damaged("not a text enciphered with this key");
    out.resize(size_t(body + rest));
    return out;
  }
};

Codec::DesCipher::DesCipher(Block key, Block start)
    : _encipher(new Direction(key, start, true)), _decipher(new Direction(key, start, false)) {}
Codec::DesCipher::~DesCipher() = default;

std::string Codec::DesCipher::Encipher(std::string_view utf8) const {
  return Base64(_encipher->Run(ToUtf16Bytes(utf8)));
}

std::string Codec::DesCipher::Decipher(std::string_view base64) const {
  // Encipher never returns an empty text: even "" becomes one block of padding, 8 bytes or 12
  // characters.
  if (base64.empty()) return {};  // a value that was never written
  return FromUtf16Bytes(_decipher->Run(FromBase64(base64)));
}
