#pragma once
#include <optional>
#include <string>

// What the phone has enciphered for the address of a page. None if it wasn't this publisher's SDK.
std::optional<std::string> decipherForPage(const std::string& code);
