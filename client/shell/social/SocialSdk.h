#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "runtime/HttpRequest.h"
#include "runtime/Json.h"
#include "runtime/Pixels.h"

namespace zantalia {

using runtime::Callback;
using runtime::Json;
using runtime::Ref;

// Who is signed in to the outside social network, and the key that lets the program speak for him.
struct SocialLogin {
    std::string uid, accessToken, signedRequest;
    std::int64_t expireDate = 0;  // seconds since 1970
};

// An outside social network, as far as the program needs one. Where none is installed, players see no way to share.
class SocialSdk : public runtime::Shared {
public:
    using LoginFunction = Callback<void(const SocialLogin*)>;  // none when nobody is signed in
    using Answer = Callback<void(const Json&)>;                // null when it failed
    struct Photo {
        std::shared_ptr<runtime::Pixels> image;
        std::string caption;
    };

    static SocialSdk* installed();
    static void install(Ref<SocialSdk> sdk);

    // How it calls itself in texts, and what it calls this program.
    virtual std::string name() const = 0;
    virtual std::string appID() const = 0;
    virtual std::string appName() const = 0;
    // Where people find the program there; ends in "/".
    virtual std::string urlApp() const = 0;
    // What it tells about people, albums and pictures stands below this address.
    virtual std::string urlGraph() const = 0;

    virtual void init(const LoginFunction& callback) = 0;
    virtual void login(const std::vector<std::string>& permissions, const LoginFunction& callback) = 0;
    virtual void logout(const Callback<void()>& callback) = 0;
    // "connected", "not_authorized" or "unknown", whenever it changes by itself.
    virtual void onStatusChange(const Callback<void(const std::string& status)>& callback) = 0;
    // Lists come without what stands around them.
    virtual void graph(const std::string& path, const Answer& callback, const runtime::FormVariables& parameters = {},
                       runtime::HttpMethod method = runtime::HttpMethod::Get) = 0;
    // "apprequests", "feed" or "pay". The answer has "error_code" when it was given up.
    virtual void dialog(const std::string& name, const Json& parameters, const Answer& callback) = 0;
    // All of them into one album; false when one of them did not get there.
    virtual void upload(const std::string& albumID, const std::vector<Photo>& photos,
                        const Callback<void(bool fAll)>& callback) = 0;
};

}  // namespace zantalia
