#include "client/protocol/ServerRequest.h"

#include "client/core/helpers/Delayer.h"
#include "client/protocol/ClientSocket.h"

namespace zantalia {

ServerRequestQueue::ServerRequestQueue(std::string connectionType) : connectionType_(std::move(connectionType)) {
    ClientSocket::addLostListener({this, &ServerRequestQueue::onLost});
}

void ServerRequestQueue::takeBack(ServerRequest& request) {
    const auto found = std::find(waiting_.begin(), waiting_.end(), &request);
    if (found == waiting_.end()) return;
    request.fHandled = true;
    Delayer::queue([request = *found] { request->doCallback(nullptr); });
    waiting_.erase(found);
}

void ServerRequestQueue::complete(Params* params) {
    if (waiting_.empty()) return;
    const Ref<ServerRequest> request = std::move(waiting_.front());
    waiting_.pop_front();
    request->fHandled = true;
    request->doCallback(params);
}

void ServerRequestQueue::failAll() {
    while (!waiting_.empty()) takeBack(*waiting_.front());
}

void ServerRequestQueue::onLost(const std::string& type) {
    if (type == connectionType_) failAll();
}

void SMessengerBase::cancelPendingResponses() {
    for (const Ref<ServerRequest>& request : rgserverrequest_) request->fCancel = true;
}

void SMessengerBase::addServerRequest(Ref<ServerRequest> request) {
    std::erase_if(rgserverrequest_, [](const Ref<ServerRequest>& one) { return one->fHandled; });
    rgserverrequestGlobal_->add(request);
    rgserverrequest_.push_back(std::move(request));
}

}  // namespace zantalia
