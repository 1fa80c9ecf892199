/*
 * Keeps the start options in one registry behind one lock: what has been declared, for the command
 * line and the help, and what has been given. An Option holds just its name and looks its value up
 * at each question, so it also sees a value set later. A given value comes first, then the
 * environment, then the caller's fallback. readOptions accepts only names declared before it runs.
 */
#include "engine/base/options.h"

#include <charconv>
#include <cstdlib>
#include <map>
#include <mutex>
#include <optional>

namespace {
// `value` is the word that stands for the value in the help, such as FILE. If it is empty, the
// option is a switch.
struct Known {
    std::string value, help;
};
struct Registry {
    std::mutex lock;
    std::map<std::string, Known> known;
    std::map<std::string, std::string> given;
};
// Built at first use, so static options in other files can register before main, in whatever order
// those files are initialised.
Registry& registry() {
    static Registry one;
    return one;
}

std::optional<std::string> find(const std::string& name) {
    std::lock_guard hold(registry().lock);
    auto given = registry().given.find(name);
    if (given != registry().given.end()) return given->second;
    // The name "save-dir" is looked up as VANTORIX_SAVE_DIR.
    std::string variable = "VANTORIX_";
    for (char c : name) variable += c == '-' ? '_' : char(std::toupper(static_cast<unsigned char>(c)));
    const char* value = std::getenv(variable.c_str());
    return value ? std::optional<std::string>(value) : std::nullopt;
}

template <class Number>
Number numberOf(const std::string& name, Number fallback) {
    // An absent option becomes "", which from_chars refuses, so it ends in the fallback just as
    // "12px" does.
    std::string text = find(name).value_or("");
    Number number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : fallback;
}
}

Option::Option(std::string n, std::string value, std::string help) : name(std::move(n)) {
    std::lock_guard hold(registry().lock);
    // The first declaration of a name stays; the value word and help of a second one are dropped.
    registry().known.try_emplace(name, Known{std::move(value), std::move(help)});
}
Option::operator bool() const {
    std::string value = find(name).value_or("");
    for (const char* no : {"", "0", "false", "no", "off"})
        if (value == no) return false;
    return true;
}
std::string Option::text(std::string_view fallback) const { return find(name).value_or(std::string(fallback)); }
int Option::integer(int fallback) const { return numberOf(name, fallback); }
double Option::real(double fallback) const { return numberOf(name, fallback); }

std::vector<std::string> readOptions(int count, const char* const* words) {
    std::vector<std::string> complaints;
    for (int i = 1; i < count; i++) {
        std::string word = words[i];
        size_t equals = word.find('=');
        // In "--data=x" the '=' is at place 6, so 4 characters from place 2 give "data". Without
        // '=' the count is huge and substr stops at the end.
        std::string name = word.starts_with("--") ? word.substr(2, equals - 2) : "";
        std::unique_lock hold(registry().lock);
        auto known = registry().known.find(name);
        bool isKnown = known != registry().known.end(), isSwitch = isKnown && known->second.value.empty();
        // setOption takes the same lock, and a std::mutex must not be locked twice by one thread.
        hold.unlock();
        // The form with '=' is asked for before the switch, so "--offline=0" turns a switch off.
        // It is also the way to give a value that itself starts with "--", as a following word of
        // that kind isn't taken.
        if (!isKnown) complaints.push_back("unknown option " + word);
        else if (equals != std::string::npos) setOption(name, word.substr(equals + 1));
        else if (isSwitch) setOption(name, "1");
        else if (i + 1 < count && !std::string_view(words[i + 1]).starts_with("--")) setOption(name, words[++i]);
        else complaints.push_back(word + " needs a value");
    }
    return complaints;
}

std::string optionHelp() {
    std::lock_guard hold(registry().lock);
    std::string text;
    for (auto& [name, known] : registry().known) {
        std::string line = "  --" + name + (known.value.empty() ? "" : " " + known.value);
        // The help starts at column 30, or two spaces behind a longer name.
        line.resize(std::max<size_t>(line.size() + 2, 30), ' ');
        text += line + known.help + "\n";
    }
    return text;
}

void setOption(const std::string& name, std::string value) {
    std::lock_guard hold(registry().lock);
    registry().given[name] = std::move(value);
}
void clearOption(const std::string& name) {
    std::lock_guard hold(registry().lock);
    registry().given.erase(name);
}
