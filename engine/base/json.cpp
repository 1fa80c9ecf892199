/*
 * Holds, reads and writes JSON values. A value keeps its own kind beside its members, and kind()
 * settles the two: asking for a member leaves an absent entry, which turns the value into an
 * object only once something is put there. Scalars stay as text and are converted at each request.
 * Parsing goes down by recursion over one shrinking view of the text, and the first mistake makes
 * the whole result absent.
 */
#include "engine/base/json.h"

#include <charconv>
#include <cmath>
#include <cstring>

#include "engine/base/ordered_map.h"
#include "engine/base/text.h"

namespace {
// Each level is a call within a call, so this bounds the stack that a deeply nested text can use.
constexpr int kDeepest = 200;
// One absent value stands for whatever is missing, so that lookups can return a reference and be
// chained.
const Json& none() {
    static const Json absent;
    return absent;
}

// Plain decimals over the whole range that people write, exponents beyond it.
template <class Real>
std::string shortest(Real number) {
    char text[64];
    double size = std::fabs(double(number));
    bool plain = size == 0 || (size >= 1e-5 && size < 1e15);
    // The number keeps its own type here: 0.1f gives "0.1", while as a double it would give
    // 0.10000000149011612.
    auto end = std::to_chars(text, text + sizeof text, number,
                             plain ? std::chars_format::fixed : std::chars_format::scientific);
    return {text, end.ptr};
}

void quote(std::string& out, std::string_view text) {
    out += '"';
    for (char c : text) {
        // The two tables run in parallel: the character at one place is written as the letter at
        // the same place in the other.
        static const char kSpecial[] = "\"\\\b\f\n\r\t", kLetters[] = "\"\\bfnrt";
        if (const char* found = c ? std::strchr(kSpecial, c) : nullptr) {
            out += '\\';
            out += kLetters[found - kSpecial];
        } else if (static_cast<unsigned char>(c) < 0x20) {
            char code[8];
            std::snprintf(code, sizeof code, "\\u%04x", c);
            out += code;
        } else {
            out += c;
        }
    }
    out += '"';
}
}

// JSON has no infinity and no NaN, so these become null.
Json::Json(float number) : own(std::isfinite(number) ? Number : Null), words(shortest(number)) {}
Json::Json(double number) : own(std::isfinite(number) ? Number : Null), words(shortest(number)) {}
// The members are copied, not the pointer; otherwise a change to the copy would show in the
// original.
Json::Json(const Json& o)
    : own(o.own), words(o.words), elements(o.elements), fields(o.fields ? new OrderedMap(*o.fields) : nullptr) {}
Json::Json(Json&& o) noexcept
    : own(std::exchange(o.own, Absent)),
      words(std::move(o.words)),
      elements(std::move(o.elements)),
      fields(std::move(o.fields)) {}
Json::~Json() = default;
Json& Json::operator=(Json o) noexcept {  // by value: what is assigned may be a part of this one
    std::swap(own, o.own);
    words.swap(o.words);
    elements.swap(o.elements);
    fields.swap(o.fields);
    return *this;
}

Json Json::list(std::vector<Json> items) {
    Json made;
    made.own = List;
    made.elements = std::move(items);
    return made;
}
Json Json::object() {
    Json made;
    made.own = Object;
    return made;
}

Json::Kind Json::kind() const {
    // Only an absent or null value can become an object through its members; a text that was given
    // one stays a text.
    if (own > Null || !fields) return own;
    // This looks into the members in turn: after order["goods"]["id"] = 5001 the id makes goods an
    // object, and goods makes order one. Had ["id"] only been asked for, both would still be
    // absent.
    for (auto& [key, value] : *fields)
        if (!value.is(Absent)) return Object;
    return own;
}

std::string Json::text(std::string_view fallback) const {
    if (!exists()) return std::string(fallback);
    return is(Text) ? words : write();
}
int Json::integer(int fallback) const {
    // INT64_MIN stands for failure, as it never survives the cast to int. The same test turns away
    // what is too large: 3000000000 comes back as -1294967296 and gives the fallback.
    int64_t number = integer64(INT64_MIN);
    return number == int(number) ? int(number) : fallback;
}
int64_t Json::integer64(int64_t fallback) const {
    if (own != Number && own != Text) return fallback;
    if (auto number = readInt64(words)) return *number;
    double number = real();
    // Numbers such as 12.0 or 1e3 are whole too. The bound keeps the cast within 64 bits, whose
    // end is near 9.22e18.
    bool isWhole = own == Number && number == std::trunc(number) && std::fabs(number) < 9e18;
    return isWhole ? int64_t(number) : fallback;
}
double Json::real(double fallback) const {
    return own == Number || own == Text ? readDouble(words, fallback) : fallback;
}
bool Json::truth(bool fallback) const {
    if (own == Number) return real() != 0;
    return own == Bool || own == Text ? readBool(words, fallback) : fallback;
}

Json& Json::operator[](std::string_view key) & {
    // Made at the first request, so values without members carry no map.
    if (!fields) fields = std::make_shared<OrderedMap<std::string, Json>>();
    return (*fields)[std::string(key)];
}
const Json& Json::operator[](std::string_view key) const& {
    // The kind is checked first, so that members given to a text or a list stay unseen here as
    // they do in members().
    if (!fields || !is(Object)) return none();
    auto found = fields->find(std::string(key));
    return found != fields->end() ? found->second : none();
}
const Json& Json::operator[](int index) const& {
    return index >= 0 && size_t(index) < elements.size() ? elements[index] : none();
}
void Json::add(Json item) {
    // From here on the value is a list. Any other kind ignores the item, also an object.
    if (!exists()) own = List;
    if (own == List) elements.push_back(std::move(item));
}
bool Json::erase(std::string_view key) { return fields && fields->erase(std::string(key)); }
size_t Json::size() const { return is(List) ? elements.size() : members().size(); }

const std::vector<Json>& Json::items() const& { return elements; }
// The pairs refer to the members themselves, so they serve only while this value lives and its
// members aren't changed.
std::vector<std::pair<const std::string&, const Json&>> Json::members() const& {
    std::vector<std::pair<const std::string&, const Json&>> present;
    if (fields && is(Object))
        for (auto& [key, value] : *fields)
            if (!value.is(Absent)) present.emplace_back(key, value);
    return present;
}

std::string Json::write() const {
    std::string out;
    writeTo(out);
    return out;
}
void Json::writeTo(std::string& out) const {
    // Empty before the first part; the exchange below then leaves a comma for all that follow.
    const char* between = "";
    switch (kind()) {
        // Absent members are left out further down, so an absent value gets here only as the whole
        // or as an item of a list.
        case Absent:
        case Null: out += "null"; break;
        case Bool:
        // The source text goes out unchanged: 1.50 stays 1.50.
        case Number: out += words; break;
        case Text: quote(out, words); break;
        case List:
            out += '[';
            for (auto& item : elements) {
                out += std::exchange(between, ",");
                item.writeTo(out);
            }
            out += ']';
            break;
        case Object:
            out += '{';
            for (auto [key, value] : members()) {
                out += std::exchange(between, ",");
                quote(out, key);
                out += ':';
                value.writeTo(out);
            }
            out += '}';
            break;
    }
}

// Reads from front to back; the first mistake empties the rest, so that everything after it ends at once.
class JsonReader {
public:
    explicit JsonReader(std::string_view text) : all(text), rest(text) {
        // A byte order mark is skipped but stays in `all`, so mistakes are still counted from the
        // first byte.
        if (rest.starts_with("\xEF\xBB\xBF")) rest.remove_prefix(3);
    }

    Json document(std::string* mistake) {
        Json read = value(0);
        // After a mistake the rest is empty, so this adds no second one.
        if (skipSpace(), !rest.empty()) fail("nothing more");
        if (mistake) *mistake = wrong;
        return wrong.empty() ? std::move(read) : Json();
    }

private:
    Json value(int depth) {
        skipSpace();
        // The outermost value has depth 0: one inside 200 lists is still read, one inside 201 is
        // not.
        if (depth > kDeepest) return fail("fewer levels");
        if (take('{')) return object(depth);
        if (take('[')) return list(depth);
        if (take('"')) return text();
        if (take("true")) return true;
        if (take("false")) return false;
        if (take("null")) return nullptr;
        return number();
    }

    Json object(int depth) {
        Json read = Json::object();
        // Only here may the bracket close without a member; after a comma a name must follow.
        if (skipSpace(), take('}')) return read;
        do {
            if (skipSpace(), !take('"')) return fail("a member's name");
            std::string key = text();
            if (skipSpace(), !take(':')) return fail("':'");
            // A name that comes twice keeps the later value.
            read[key] = value(depth + 1);
            skipSpace();
        } while (take(','));
        return take('}') ? std::move(read) : fail("',' or '}'");
    }

    Json list(int depth) {
        Json read = Json::list();
        if (skipSpace(), take(']')) return read;
        do {
            read.add(value(depth + 1));
            skipSpace();
        } while (take(','));
        return take(']') ? std::move(read) : fail("',' or ']'");
    }

    // Starts behind the opening quote and takes the closing one. Stretches without quote or
    // backslash are copied whole.
    std::string text() {
        std::string read;
        while (true) {
            size_t plain = rest.find_first_of("\"\\");
            if (plain == rest.npos) break;
            read += rest.substr(0, plain);
            rest.remove_prefix(plain);
            if (take('"')) return read;
            rest.remove_prefix(1);
            static const char kLetters[] = "\"\\/bfnrt", kMeant[] = "\"\\/\b\f\n\r\t";
            // The end of the input and a zero byte are kept from strchr, which would take the
            // latter for the end of the table.
            const char* found = rest.empty() || !rest[0] ? nullptr : std::strchr(kLetters, rest[0]);
            if (take('u')) {
                read += toUtf8(std::u32string(1, escapedCode()));
            } else if (found) {
                read += kMeant[found - kLetters];
                rest.remove_prefix(1);
            } else {
                break;
            }
        }
        fail("the end of a text");
        return {};
    }

    // A character beyond U+FFFF comes as two escapes.
    char32_t escapedCode() {
        unsigned code = fourDigits();
        if (code >= 0xD800 && code < 0xDC00 && rest.starts_with("\\u")) {
            std::string_view before = rest;
            rest.remove_prefix(2);
            unsigned low = fourDigits();
            // Each half brings ten bits: D83D and DE00 give 0x10000 + 0xF400 + 0x200 = 0x1F600.
            if (low >= 0xDC00 && low < 0xE000) return 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
            // The second escape was no partner, so it is read again by itself. After a mistake the
            // rest must stay empty.
            if (wrong.empty()) rest = before;
        }
        return code;
    }
    unsigned fourDigits() {
        unsigned code = 0;
        auto digits = rest.substr(0, 4);
        auto end = std::from_chars(digits.data(), digits.data() + digits.size(), code, 16);
        // from_chars stops at the first character that is no digit, so it must have got through
        // all four.
        if (digits.size() < 4 || end.ptr != digits.data() + 4) {
            fail("four hexadecimal digits");
            return 0;
        }
        rest.remove_prefix(4);
        return code;
    }

    Json number() {
        std::string_view before = rest;
        take('-');
        // A leading zero stands alone: of 012 only the 0 is taken, and the caller stumbles over
        // the 12.
        bool fine = !rest.starts_with('0') ? digits() : take('0');
        if (fine && take('.')) fine = digits();
        if (fine && (take('e') || take('E'))) {
            if (!take('+')) take('-');
            fine = digits();
        }
        if (!fine) return fail("a value");
        Json read;
        read.own = Json::Number;
        // What was taken is the difference between the two views, kept as written.
        read.words = before.substr(0, before.size() - rest.size());
        return read;
    }
    bool digits() {
        size_t count = std::min(rest.find_first_not_of("0123456789"), rest.size());
        rest.remove_prefix(count);
        return count > 0;
    }

    void skipSpace() { rest.remove_prefix(std::min(rest.find_first_not_of(" \t\r\n"), rest.size())); }
    bool take(char c) { return take(std::string_view(&c, 1)); }
    bool take(std::string_view word) {
        if (!rest.starts_with(word)) return false;
        rest.remove_prefix(word.size());
        return true;
    }
    Json fail(const char* expected) {
        // Only the first mistake is kept: with the rest emptied, later ones would all point at the
        // end.
        if (wrong.empty()) wrong = "at byte " + std::to_string(all.size() - rest.size()) + ": expected " + expected;
        rest = {};
        return {};
    }

    std::string_view all, rest;
    std::string wrong;
};

Json Json::parse(std::string_view text, std::string* mistake) { return JsonReader(text).document(mistake); }
