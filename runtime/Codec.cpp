#include "runtime/Codec.h"

#include <nettle/md5.h>
#include <nettle/nettle-meta.h>
#include <nettle/sha1.h>
#include <sys/random.h>
#include <zlib.h>

#include <climits>
#include <stdexcept>

namespace runtime {

std::string hex(std::string_view bytes) {
    std::string text;
    for (char c : bytes) {
        text += "0123456789abcdef"[std::uint8_t(c) >> 4];
        text += "0123456789abcdef"[c & 15];
    }
    return text;
}

template <class Context>
static std::string digest(std::string_view bytes, const nettle_hash& kind) {
    Context context;
    kind.init(&context);
    kind.update(&context, bytes.size(), reinterpret_cast<const std::uint8_t*>(bytes.data()));
    std::string result(kind.digest_size, '\0');
    kind.digest(&context, result.size(), reinterpret_cast<std::uint8_t*>(result.data()));
    return hex(result);
}

std::string md5(std::string_view bytes) { return digest<md5_ctx>(bytes, nettle_md5); }
std::string sha1(std::string_view bytes) { return digest<sha1_ctx>(bytes, nettle_sha1); }

std::uint32_t crc32(std::string_view bytes) {
    return std::uint32_t(::crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

std::string randomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    for (std::size_t i = 0; i < count; i += 256) {
        if (getentropy(bytes.data() + i, std::min<std::size_t>(256, count - i)) != 0) {
            throw std::runtime_error("The system gives no random numbers");
        }
    }
    return bytes;
}

static std::string percentEncode(std::string_view text, std::string_view plain, bool fPlus) {
    std::string out;
    for (char c : text) {
        bool fWord = (c >= '0' && c <= '9') || ((c | 32) >= 'a' && (c | 32) <= 'z');
        if (fWord || plain.find(c) != plain.npos) {
            out += c;
        } else if (c == ' ' && fPlus) {
            out += '+';
        } else {
            out += '%';
            out += "0123456789ABCDEF"[std::uint8_t(c) >> 4];
            out += "0123456789ABCDEF"[c & 15];
        }
    }
    return out;
}

std::string formEncode(std::string_view text) { return percentEncode(text, "-_.*", true); }
std::string urlEncode(std::string_view text) { return percentEncode(text, "-_.~", false); }

std::string formEncode(const std::vector<std::pair<std::string, std::string>>& variables) {
    std::string out;
    for (const auto& [name, value] : variables) {
        out += (out.empty() ? "" : "&") + formEncode(name) + "=" + formEncode(value);
    }
    return out;
}

std::string formDecode(std::string_view text) {
    auto digit = [&](std::size_t i) {
        char c = i < text.size() ? text[i] : ' ';
        return c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10 : -1;
    };
    std::string out;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && digit(i + 1) >= 0 && digit(i + 2) >= 0) {
            out += char(digit(i + 1) * 16 + digit(i + 2));
            i += 2;
        } else {
            out += text[i] == '+' ? ' ' : text[i];
        }
    }
    return out;
}

std::vector<std::pair<std::string, std::string>> formVariables(std::string_view text) {
    std::vector<std::pair<std::string, std::string>> variables;
    for (int field = 0; field < kMostFields && !text.empty(); ++field) {
        std::string_view pair = text.substr(0, text.find('&'));
        text.remove_prefix(std::min(pair.size() + 1, text.size()));
        std::size_t equals = std::min(pair.find('='), pair.size());
        if (pair.empty()) continue;
        variables.emplace_back(
            formDecode(pair.substr(0, equals)), formDecode(pair.substr(std::min(equals + 1, pair.size()))));
    }
    return variables;
}

std::string deflate(std::string_view bytes, Deflated form) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, form == Deflated::Raw ? -15 : 15, 8,
                     Z_DEFAULT_STRATEGY) != Z_OK) {
        throw std::bad_alloc();
    }
    std::string out(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(out.data());
    stream.avail_out = uInt(out.size());
    ::deflate(&stream, Z_FINISH);
    out.resize(stream.total_out);
    deflateEnd(&stream);
    return out;
}

std::optional<std::string> inflate(std::string_view bytes, Deflated form, std::size_t limit) {
    z_stream stream{};
    if (bytes.size() > UINT_MAX || inflateInit2(&stream, form == Deflated::Raw ? -15 : 15) != Z_OK) return {};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    std::string out;
    int result = Z_OK;
    while (result == Z_OK && out.size() <= limit) {
        std::size_t had = out.size();
        out.resize(std::min(limit + 1, std::max<std::size_t>(2 * had, bytes.size() * 4 + 256)));
        stream.next_out = reinterpret_cast<Bytef*>(out.data() + had);
        stream.avail_out = uInt(std::min<std::size_t>(out.size() - had, UINT_MAX));
        result = ::inflate(&stream, Z_NO_FLUSH);
        out.resize(stream.total_out);
        if (result == Z_OK && stream.avail_in == 0 && stream.avail_out > 0) break;  // cut short
    }
    inflateEnd(&stream);
    if (result != Z_STREAM_END || out.size() > limit) return {};
    return out;
}

}  // namespace runtime
