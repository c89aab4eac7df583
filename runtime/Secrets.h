#pragma once

namespace runtime {

// What this device keeps to itself.
class Secrets {
public:
    // Whether files for this user's eyes only (Files::Access::Private) are that. What a browser keeps, whoever gets a
    // page of his to the same address can read.
    static bool areSafeInFiles();
    // Whether nobody else hears what goes to 127.0.0.1. From a browser's page that leads to its server.
    static bool areSafeOnTheLine();
};

}  // namespace runtime
