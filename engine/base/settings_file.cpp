/*
 * Writes settings as XML, where an entry carries a checksum and the root one over all lines, and
 * reads them so that damage shows and what is left can be used. readSettings first tries the whole
 * document, then line by line; either way take() judges the single entry. openSettings works on
 * the files: it puts a waiting next file in place, reads the main one, and turns to the earlier
 * copy if that isn't whole. In a SettingsFile `lines` holds the entries as text and `values` those
 * that could be read, under the same keys.
 */
#include "engine/base/settings_file.h"

#include <lzma.h>

#include <charconv>
#include <filesystem>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"

namespace {
std::string escapeText(const std::string& text) {
    std::u32string characters = toCharacters(text);
    // Bytes from 128 up stay readable if the text survives the way to characters and back and has
    // neither U+FFFE nor U+FFFF, which XML forbids. Otherwise they are escaped one by one, so that
    // broken UTF-8 can be kept too.
    bool isXml = toUtf8(characters) == text && characters.find_first_of(U"\xFFFE\xFFFF") == std::u32string::npos;
    std::string escaped;
    for (size_t i = 0; i < text.size(); i++) {
        unsigned char c = text[i];
        // Spaces are escaped only at the two ends; inside the text they stay readable.
        bool isEnd = i == 0 || i + 1 == text.size();
        if (c < ' ' || c == 127 || c == '%' || c == '+' || (c == ' ' && isEnd) || (c >= 128 && !isXml))
            escaped += escapeUrl({&text[i], 1});
        else escaped += text[i];
    }
    return escapeXml(escaped);
}
std::string unescape(std::string text) {
    // Plus signs must turn into spaces before the percent codes are read, or an escaped plus, %2B,
    // would become a space as well.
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

// `before` carries on an earlier sum: checksum(b, checksum(a)) is the sum of a and b joined.
uint32_t checksum(std::string_view text, uint32_t before = 0) {
    return lzma_crc32(reinterpret_cast<const uint8_t*>(text.data()), text.size(), before);
}
std::string sumText(uint32_t sum) {
    // A sum of 32 bits has at most eight hexadecimal digits, and to_chars adds no null at the end.
    char text[8];
    return std::string(text, std::to_chars(text, text + sizeof text, sum, 16).ptr);
}

// The head breaks off inside the opening tag of the root, where the sum follows.
const std::string kHead = "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<settings", kSum = " sum=\"",
                  kEnd = "</settings>";

// Whether the entry is as it was written; then it has joined the file.
bool take(SettingsFile& file, XmlNode entry) {
    std::string kind = entry.name(), written = entry.find("value").value_or(entry.text());
    auto key = entry.find("name"), sum = entry.find("sum");
    SettingValue value;
    bool isRead = key && (kind == "string"  ? (value = unescape(written), true)
                          : kind == "int"   ? read<int>(written, value)
                          : kind == "float" ? read<float>(written, value)
                                            : false);
    // An entry without a name is kept under its own line as the key.
    std::string plainKey = key ? unescape(*key) : sameLine(entry);
    std::string line = isRead ? settingLine(plainKey, value) : sameLine(entry);
    // An entry is checked by writing it anew from what was read and looking for its old sum in the
    // result: a change in kind, name or value shows as another sum. One with a sum that can't be
    // read counts as damaged. One without a sum is taken, and kept as it is if it can't be read.
    if (sum && (!isRead || line.find(kSum + *sum + '"') == line.npos)) return false;
    if (!isRead) logWarning(entry.place() + ": an entry that can't be read is kept as it is");
    file.lines[plainKey] = std::move(line);
    if (isRead) file.values[plainKey] = std::move(value);
    return true;
}

// Of a damaged file, each line that is still one.
void takeLines(SettingsFile& file, const std::string& text, const std::string& name) {
    constexpr size_t kHeadLines = 2;
    bool hasEnd = false;
    std::vector<std::string> lines = split(text, "\n");
    for (size_t i = 0; i < lines.size(); i++) {
        if (trim(lines[i]).empty()) continue;
        if (trim(lines[i]) == kEnd) {
            hasEnd = true;
            continue;
        }
        int taken = 0, damaged = 0;
        try {
            // A line is parsed alone inside a root of its own, so a broken one doesn't spoil its
            // neighbours. This works because line breaks within strings are escaped when written.
            XmlDocument line = XmlDocument::parse("<line>" + lines[i] + "</line>", name);
            for (XmlNode entry : line.root()) (take(file, entry) ? taken : damaged)++;
        } catch (const AuthoringError&) { damaged++; }
        const std::string line = trim(lines[i]);  // the head is a tag alone
        // The declaration and the opening tag of the root don't parse as entries and would count
        // as damage. The last opening bracket at place 0 means that the line holds a single tag.
        const bool isHead = i < kHeadLines && line.rfind('<') == 0 && line.ends_with('>');
        if (!isHead && (damaged || !taken)) file.isWhole = false;
    }
    // Without the closing line the end of the file has been lost.
    if (!hasEnd) file.isWhole = false;
}

std::string keepAside(const std::string& file) {
    std::string aside = damagedName(file);
    if (!std::filesystem::exists(aside)) keepBytes(file, aside);  // else the last start has come as far as this
    return aside;
}

SettingsFile readIfThere(const std::string& file) {
    SettingsFile none;
    // A missing file counts as not whole, which sends openSettings on to the earlier copy.
    none.isWhole = false;
    if (!std::filesystem::exists(file)) return none;
    try {
        return readSettings(readFile(file), file);
    } catch (const std::system_error& e) {
        // Other errors, such as a missing permission, go on to the caller: they don't say that the
        // content is lost, so nothing may be put in its place.
        if (e.code() != std::errc::io_error) throw;
        return none;  // the disk has lost it
    }
}
}

std::string SettingsFile::text(const std::string& key) const {
    auto found = values.find(key);
    // A value of another kind gives "" just as a missing key does.
    auto* text = found == values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return text ? *text : "";
}
void SettingsFile::set(const std::string& key, SettingValue value) {
    // The line must be made before `value` is moved away. `sum` stays as it was read; settingsText
    // works out a new one.
    lines[key] = settingLine(key, value);
    values[key] = std::move(value);
}
void SettingsFile::remove(const std::string& key) {
    lines.erase(key);
    values.erase(key);
}

std::string settingLine(const std::string& key, const SettingValue& value) {
    auto line = [name = " name=\"" + escapeUrl(key) + "\""](std::string start, const std::string& rest) {
        start += name;
        // The sum covers the line without the sum itself, first the part before it, then the part
        // behind. take() relies on the same value giving the same line again.
        return start + kSum + sumText(checksum(rest, checksum(start))) + '"' + rest;
    };
    if (auto* text = std::get_if<std::string>(&value)) return line("<string", ">" + escapeText(*text) + "</string>");
    if (auto* number = std::get_if<int>(&value)) return line("<int", " value=\"" + std::to_string(*number) + "\"/>");
    return line("<float", " value=\"" + exactText(std::get<float>(value)) + "\"/>");
}

static std::string sumOf(const std::map<std::string, std::string>& lines) {
    uint32_t sum = 0;
    // With a line break after each line this is the sum of the lines as they stand in the file.
    // The map sorts by key, so the order in which values were set has no influence.
    for (auto& [key, line] : lines) sum = checksum("\n", checksum(line, sum));
    return sumText(sum);
}

std::string settingsText(const std::map<std::string, std::string>& lines) {
    std::string text = kHead + kSum + sumOf(lines) + "\">\n";
    for (auto& [key, line] : lines) text += line + "\n";
    return text + kEnd + "\n";
}

SettingsFile readSettings(const std::string& text, const std::string& name) {
    SettingsFile file;
    size_t start = kHead.size() + kSum.size(), end = text.find("\">\n", start);
    // The sum of the root is cut out of the plain text, so it is known even if the document no
    // longer parses.
    if (text.starts_with(kHead + kSum) && end != text.npos) file.sum = text.substr(start, end - start);
    // A damaged entry can be gone without a trace, and the root with it. Only old files have no sums at all.
    const bool isSummed = text.find(kSum) != text.npos;
    // The sums of the entries can't show that a whole entry is gone; the one over all lines does.
    // A text without sums passes.
    auto hasAll = [&](const SettingsFile& read) { return !isSummed || read.sum == sumOf(read.lines); };
    try {
        XmlDocument document = XmlDocument::parse(text, name);
        for (XmlNode entry : document.root()) file.isWhole &= take(file, entry);
        if (file.isWhole && hasAll(file)) return file;
    } catch (const AuthoringError& damage) { logError(std::string("damaged settings: ") + damage.what()); }
    // What the first attempt took is dropped, except for the sum of the root, and the lines are
    // read afresh. The result can still count as whole if its lines hold and the sum fits.
    SettingsFile rest{.sum = file.sum};
    takeLines(rest, text, name);
    rest.isWhole = rest.isWhole && hasAll(rest);
    return rest;
}

std::string earlierSettings(const std::string& file) { return file + ".earlier"; }
std::string nextSettings(const std::string& file) { return file + ".next"; }

// The copy comes first: no damage may lead back to the state that has gone.
static void takeNext(const std::string& file) {
    const std::string next = nextSettings(file);
    if (!std::filesystem::exists(next)) return;
    const std::string text = readFile(next);
    // A next file that was cut off while being written must not replace a whole one.
    if (!readSettings(text, next).isWhole) {
        logError("damaged settings don't take the place of others; they are kept as " + keepAside(next));
        std::filesystem::remove(next);
        return;
    }
    try {
        replaceFile(earlierSettings(file), text);
    } catch (const std::system_error& e) {  // a full disk, say; the next write makes one
        logWarning(std::string("no earlier copy: ") + e.what());
        // The old copy is now one state too far back, so it goes: without it openSettings can't
        // return to a state before the one in `text`.
        std::filesystem::remove(earlierSettings(file));
    }
    // The rename replaces the file in one step. If the program ends before it, the next file is
    // still there and the next start repeats all this.
    std::filesystem::rename(next, file);
}

// Values belong together: goods, and what was paid for them. So what is missing comes from the earlier state only where
// the sum proves that it hasn't changed since. Otherwise the earlier state counts as a whole: it is one write old,
// while a mixture could double what was bought or lose it. Only if that one is damaged, too, all that is left must do.
OpenedSettings openSettings(const std::string& file) {
    settleEarlier(file, earlierSettings(file));
    // Must come before the main file is read, since a waiting next file is the newer state.
    takeNext(file);
    bool isThere = std::filesystem::exists(file);
    OpenedSettings opened{readIfThere(file)};
    std::string earlierFile = earlierSettings(file);
    // With neither file there is nothing to mend, and the empty settings go back with `mended` as
    // it was.
    if (opened.isWhole || (!isThere && !std::filesystem::exists(earlierFile))) return opened;
    auto& [how, damaged] = opened.mended;
    if (isThere) damaged = keepAside(file);

    SettingsFile earlier = readIfThere(earlierFile), both = opened;
    for (auto& [key, line] : earlier.lines) {
        auto value = earlier.values.find(key);
        // emplace adds just the keys that the damaged file has lost; where both have a line, the
        // newer one stays.
        if (both.lines.emplace(key, line).second && value != earlier.values.end()) both.values.insert(*value);
    }
    // Say the line for "gold" is lost. If it hasn't changed since the earlier state, adding it
    // makes the sum of the root fit: Complete. If it has, the sum differs, and the earlier state
    // is used if it is whole. A lost root sum rules out Complete.
    how = !both.sum.empty() && both.sum == sumOf(both.lines) ? SettingsRescue::Complete
          : earlier.isWhole                                  ? SettingsRescue::Earlier
                                                             : SettingsRescue::Partial;
    if (how == SettingsRescue::Partial && std::filesystem::exists(earlierFile)) keepAside(earlierFile);
    // The cast assigns the settings alone, so `mended` keeps what was just noted in it.
    static_cast<SettingsFile&>(opened) = how == SettingsRescue::Earlier ? earlier : both;
    logError("damaged settings in " + file + ", kept as " + damaged + "; " + std::to_string(opened.lines.size()) +
             " entries are saved");
    return opened;
}
