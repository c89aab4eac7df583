/*
 * Pairs a few HTTP status numbers with their texts as compile-time constants.
 */
#pragma once
#include <string_view>

namespace zantalia {

// The HTTP statuses that the program tells apart.
struct HttpStatusEnum {
    int status;
    std::string_view description;

    // Only declared here, because the struct is incomplete until its closing brace; the
    // definitions follow below.
    static const HttpStatusEnum NO_CONNECTION, OK, BAD_REQUEST, UNAUTHORIZED, FORBIDDEN, NOT_FOUND, SERVER_ERROR;
};

// 0 is no HTTP status, so it can't collide with a server's answer.
inline constexpr HttpStatusEnum HttpStatusEnum::NO_CONNECTION{0, "No Network Connection"};
inline constexpr HttpStatusEnum HttpStatusEnum::OK{200, "OK"};
inline constexpr HttpStatusEnum HttpStatusEnum::BAD_REQUEST{400, "Bad Request"};
inline constexpr HttpStatusEnum HttpStatusEnum::UNAUTHORIZED{401, "Unauthorized"};
inline constexpr HttpStatusEnum HttpStatusEnum::FORBIDDEN{403, "Forbidden"};
inline constexpr HttpStatusEnum HttpStatusEnum::NOT_FOUND{404, "Not Found"};
inline constexpr HttpStatusEnum HttpStatusEnum::SERVER_ERROR{500, "Internal Server Error"};

}  // namespace zantalia
