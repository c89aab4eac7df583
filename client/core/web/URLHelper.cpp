#include "client/core/web/URLHelper.h"

#include "client/boot/Interface.h"
#include "client/boot/Version.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"
#include "runtime/Secrets.h"

namespace zantalia {

static bool fStandaloneMode = false;

static std::function<void(const std::string&)>& addressOpener() {
    static std::function<void(const std::string&)> opener;
    return opener;
}

std::string URLHelper::urlWithVersion(std::string_view address) {
    if (address.empty() || fStandaloneMode) return std::string(address);
    std::size_t mark = std::min(address.find('#'), address.size());
    std::string url(address.substr(0, mark));
    bool fCore = url.find("games/info") != std::string::npos;
    url += url.find('?') == std::string::npos ? "?v=" : "&v=";
    url += fCore ? Version::getCoreVersion() : Version::getVersion();
    return url + std::string(address.substr(mark));
}

std::string URLHelper::getProtocol() {
    return Interface::hostPathOffset().starts_with("https://") ? "https://" : "http://";
}

bool URLHelper::fMayOpen(std::string_view address) {
    std::string lower = lowerCase(address.substr(0, 32));
    for (std::string_view scheme : {"http://", "https://", "mailto:", "market://", "amzn://", "itms-apps://"}) {
        if (lower.starts_with(scheme) && address.size() > scheme.size()) return true;
    }
    return false;
}

bool URLHelper::fThisMachine(std::string_view address) {
    std::string_view host = address.substr(std::min(address.size(), address.find("//") + 2));
    host = host.substr(0, host.find_first_of("/?#\\"));
    if (host.find('@') != host.npos) return false;  // what stands before it only looks like the host
    host = host.substr(0, host.find(':'));
    return host == "127.0.0.1" || host == "localhost";
}

bool URLHelper::fKeepsSecrets(std::string_view address) {
    return address.starts_with("https://") ||
           (address.starts_with("http://") && fThisMachine(address) && runtime::Secrets::areSafeOnTheLine());
}

void URLHelper::openWindow(std::string_view address, std::string_view) {
    if (address.empty()) return;
    if (!fMayOpen(address)) {
        Output::warn("An address that is neither web, mail nor store is not opened");
    } else if (addressOpener()) {
        addressOpener()(std::string(address));
    }
}

void URLHelper::openOverlay(std::string_view address, std::string_view) { openWindow(address); }

void URLHelper::setOpener(std::function<void(const std::string&)> opener) { addressOpener() = std::move(opener); }

void URLHelper::setFStandalone(bool fStandalone) { fStandaloneMode = fStandalone; }

std::string URLHelper::encode(std::string_view text) {
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string encoded;
    for (unsigned char c : text) {
        bool fPlain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '-' ||
                      c == '_' || c == '.' || c == '~';
        if (fPlain) {
            encoded += char(c);
        } else {
            encoded += {'%', digits[c >> 4], digits[c & 15]};
        }
    }
    return encoded;
}

std::string URLHelper::decode(std::string_view text) {
    auto digit = [](char c) {
        return c >= '0' && c <= '9' ? c - '0' : c >= 'a' && c <= 'f' ? c - 87 : c >= 'A' && c <= 'F' ? c - 55 : -1;
    };
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size() && digit(text[i + 1]) >= 0 && digit(text[i + 2]) >= 0) {
            decoded += char(digit(text[i + 1]) << 4 | digit(text[i + 2]));
            i += 2;
        } else {
            decoded += text[i] == '+' ? ' ' : text[i];
        }
    }
    return validUtf8(decoded);
}

}  // namespace zantalia
