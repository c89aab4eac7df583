#pragma once
#include <boost/beast/http/message.hpp>
#include <boost/beast/http/string_body.hpp>

#include "runtime/Network.h"
#include "runtime/desktop/Household.h"

namespace runtime {

// What a TextSocket is to other programs, a WebSocket is to a page: each message is one text. For .cpp files only.
void serveWebSocket(boost::asio::ip::tcp::socket socket,
                    boost::beast::http::request<boost::beast::http::string_body> asked,
                    const std::shared_ptr<Household>& from, const std::weak_ptr<const TextService>& service);

}  // namespace runtime
