#pragma once
#include "runtime/Network.h"
#include "runtime/desktop/Household.h"

namespace runtime {

// What a TextSocket is to other programs, a WebSocket is to a page: each message is one text. `key`:
// "Sec-WebSocket-Key" of the request that has come. For .cpp files only.
void serveWebSocket(boost::asio::ip::tcp::socket socket, const std::string& key, const std::shared_ptr<Household>& from,
                    const std::weak_ptr<const TextService>& service);

}  // namespace runtime
