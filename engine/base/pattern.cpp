/*
 * Compiles the pattern at each call and returns the leftmost match as a copy, or nothing.
 */
#include "engine/base/pattern.h"

#include <regex.h>

#include <memory>
#include <stdexcept>

std::optional<std::string> firstMatch(const std::string& text, const std::string& pattern) {
    regex_t compiled;
    if (regcomp(&compiled, pattern.c_str(), REG_EXTENDED)) throw std::invalid_argument("no pattern: " + pattern);
    // Takes hold only after regcomp has succeeded, and frees on every way out.
    std::unique_ptr<regex_t, void (*)(regex_t*)> held(&compiled, regfree);
    regmatch_t match;
    if (regexec(&compiled, text.c_str(), 1, &match, 0)) return {};
    return text.substr(match.rm_so, match.rm_eo - match.rm_so);
}
