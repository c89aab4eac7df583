#pragma once
#include "client/protocol/WebserverRequest.h"

namespace zantalia {

// Sends a request again as long as its answer gets lost, for a minute: only what the server does once, however often it
// is asked. Nobody needs to hold it. `onFailed` hears that there was no answer.
void sendUntilAnswered(WebserverRequest& request, runtime::FormVariables urlVars, WebserverRequest::Function onComplete,
                       WebserverRequest::Function onFailed);
// The same with a page of somebody else.
void sendUntilAnswered(const std::string& address, WebserverRequest::Function onComplete,
                       WebserverRequest::Function onFailed);

}  // namespace zantalia
