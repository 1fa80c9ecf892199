#pragma once
// Tells the publisher's analytics of events: a name, and what happened as JSON.
#include <string>

class LogUploader {
public:
    static void sendGameLog(const std::string& eventName, const std::string& action);
};
