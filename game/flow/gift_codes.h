#pragma once
#include <string>

// What the publisher's answer says that a gift code has brought, in words
std::string whatCodeGave(const std::string& reply);
