#include "engine/base/settings_file.h"

#include <charconv>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"

namespace {
std::string escapeText(const std::string& text) {
    std::u32string characters = toCharacters(text);
    bool isXml = toUtf8(characters) == text && characters.find_first_of(U"\xFFFE\xFFFF") == std::u32string::npos;
    std::string escaped;
    for (size_t i = 0; i < text.size(); i++) {
        unsigned char c = text[i];
        bool isEnd = i == 0 || i + 1 == text.size();
        if (c < ' ' || c == 127 || c == '%' || c == '+' || (c == ' ' && isEnd) || (c >= 128 && !isXml))
            escaped += escapeUrl({&text[i], 1});
        else escaped += text[i];
    }
    return escapeXml(escaped);
}
std::string unescape(std::string text) {
    for (char& c : text)
        if (c == '+') c = ' ';
    return unescapeUrl(text);
}

std::string exactText(float number) {  // the shortest text that reads back as the same number
    char text[32];
    return std::string(text, std::to_chars(text, text + sizeof text, number).ptr);
}
template <class Number>
bool read(const std::string& text, SettingValue& value) {
    Number number;
    const char* end = text.data() + text.size();
    auto [stop, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc() || stop != end) return false;
    value = number;
    return true;
}

std::string sameLine(XmlNode entry) {
    std::string line = "<" + std::string(entry.name());
    for (auto [name, value] : entry.attributes()) line += " " + std::string(name) + "=\"" + escapeXml(value) + "\"";
    return line + ">" + escapeXml(entry.text()) + "</" + entry.name() + ">";
}
}

std::string settingLine(const std::string& key, const SettingValue& value) {
    std::string name = " name=\"" + escapeUrl(key) + "\"";
    if (auto* text = std::get_if<std::string>(&value)) return "<string" + name + ">" + escapeText(*text) + "</string>";
    if (auto* number = std::get_if<int>(&value)) return "<int" + name + " value=\"" + std::to_string(*number) + "\"/>";
    return "<float" + name + " value=\"" + exactText(std::get<float>(value)) + "\"/>";
}

std::string settingsText(const std::map<std::string, std::string>& lines) {
    std::string text = "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<settings>\n";
    for (auto& [key, line] : lines) text += line + "\n";
    return text + "</settings>\n";
}

SettingsFile readSettings(std::string text, const std::string& name) {
    XmlDocument document = XmlDocument::parse(std::move(text), name);
    SettingsFile file;
    for (XmlNode entry : document.root()) {
        std::string kind = entry.name(), written = entry.find("value").value_or(entry.text());
        auto key = entry.find("name");
        SettingValue value;
        bool isRead = key && (kind == "string"  ? (value = unescape(written), true)
                              : kind == "int"   ? read<int>(written, value)
                              : kind == "float" ? read<float>(written, value)
                                                : false);
        std::string plainKey = key ? unescape(*key) : sameLine(entry);
        if (!isRead) logWarning(entry.place() + ": an entry that can't be read is kept as it is");
        file.lines[plainKey] = isRead ? settingLine(plainKey, value) : sameLine(entry);
        if (isRead) file.values[plainKey] = std::move(value);
    }
    return file;
}
