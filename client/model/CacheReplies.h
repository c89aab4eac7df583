#pragma once

namespace zantalia {

class Message;

// Reads a reply and hands it to the cache that it is for. False when this kind of message is none of theirs.
bool handOnToCaches(Message& message);

}  // namespace zantalia
