#pragma once
#include "runtime/Network.h"

// Between the sockets, requests and servers of the runtime and what carries them. No business of the program's.
namespace runtime {

// Servers inside this process, or none at that address.
const TextService* textServiceHere(const std::string& host, int port);
const HttpService* httpServiceHere(const std::string& url);
std::unique_ptr<TextLink> connectHere(const std::string& host, int port, std::uint64_t end);

std::unique_ptr<TextLink> connectTcp(const std::string& host, int port, bool fSecure, std::uint64_t end);
Ref<Server> serveTcp(const std::string& host, int port, TextService service);
Ref<Server> serveHttp(const std::string& host, int port, HttpService service, WebSocketPath sockets);

// Over the network.
void startTransfer(std::uint64_t transfer, const HttpQuery& query, bool fStreamed);
// Whoever asks for a file once more gets it again. Other addresses may do something: some orders are paid with a GET.
bool isForFile(const HttpQuery& query);
void cancelTransfer(std::uint64_t transfer);
// To the request behind a transfer, if it still waits for it. From the program's thread.
void reportProgress(std::uint64_t transfer, double loaded, double total, std::string_view part = {});
void reportEnd(std::uint64_t transfer, HttpReply reply, bool fSecurity = false);

}  // namespace runtime
