/*
 * Turns text into values and back, steered by a ValueType that says what the untyped pointer
 * refers to. readValue and writeValue switch on its kind and call themselves for the elements of a
 * list. readRecord finds a field for each attribute and hands the attribute's text to readValue;
 * what that refuses becomes a failure of the node, with the attribute's name in front. A failure
 * can leave things half done: attributes read earlier stay set, and a list is resized before its
 * elements are read.
 */
#include "engine/core/values.h"

#include <charconv>
#include <stdexcept>

#include "engine/base/xml.h"

static std::string_view trimmed(std::string_view text) {
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front()))) text.remove_prefix(1);
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) text.remove_suffix(1);
    return text;
}

// from_chars skips neither blanks nor a plus sign, so both go first: " +5 " reads as 5. The value
// is written only after all checks, so a refused text leaves it as it was.
template <class N>
static void readNumber(void* value, std::string_view text) {
    text = trimmed(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    N number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number has to use up the whole text: "1.5" read as an int stops at the dot and is
    // refused. Empty text and numbers out of N's range end here too.
    if (error != std::errc() || end != text.data() + text.size())
        throw std::invalid_argument("a number expected, not \"" + std::string(text) + "\"");
    *static_cast<N*>(value) = number;
}
template <class N>
static std::string writeNumber(const void* value) {
    // Room enough for the longest 64-bit integer and the shortest exact form of a double. to_chars
    // writes no closing zero, so the string is cut at the pointer it returns.
    char text[40];
    return std::string(text, std::to_chars(text, text + sizeof text, *static_cast<const N*>(value)).ptr);
}

void readValue(const ValueType& type, void* value, std::string_view text) {
    switch (type.kind) {
        case ValueType::Bool: {
            std::string_view t = trimmed(text);
            bool yes = t == "true" || t == "1";
            if (!yes && t != "false" && t != "0") throw std::invalid_argument("true or false expected");
            *static_cast<bool*>(value) = yes;
            break;
        }
        case ValueType::Int: readNumber<int>(value, text); break;
        case ValueType::Long: readNumber<long long>(value, text); break;
        case ValueType::Float: readNumber<float>(value, text); break;
        case ValueType::Double: readNumber<double>(value, text); break;
        // The only kind whose text keeps its blanks at both ends.
        case ValueType::Text: *static_cast<std::string*>(value) = text; break;
        case ValueType::Enum: {
            // Names come first, then plain numbers. A number needn't have a name, which lets
            // writeValue's output for nameless values be read again.
            auto found = type.names->find(trimmed(text));
            if (found) *static_cast<int*>(value) = *found;
            else if (!text.empty() && (std::isdigit(static_cast<unsigned char>(text[0])) || text[0] == '-'))
                readNumber<int>(value, text);
            else throw std::invalid_argument(type.name + " has no \"" + std::string(text) + "\"");
            break;
        }
        case ValueType::Custom: type.parse(value, trimmed(text)); break;
        case ValueType::List: {
            std::vector<std::string_view> parts;
            // Relies on the number kinds standing together in the enumeration, from Int to Double.
            bool numbers = type.element->kind >= ValueType::Int && type.element->kind <= ValueType::Double;
            for (std::string_view rest = trimmed(text); !rest.empty();) {
                // "1, 2 3" gives three numbers: the cut at the comma leaves "2 3", which is cut at
                // the blank. A comma at the very end adds no element, but "a,,b" has an empty one
                // in the middle.
                size_t end = rest.find_first_of(numbers ? ", " : ",");
                parts.push_back(trimmed(rest.substr(0, end)));
                rest = end == rest.npos ? std::string_view() : trimmed(rest.substr(end + 1));
            }
            if (!type.resize(value, parts.size())) throw std::invalid_argument("too many values");
            for (size_t i = 0; i < parts.size(); i++) readValue(*type.element, type.at(value, i), parts[i]);
            break;
        }
        default: throw std::invalid_argument("a " + type.name + " can't be written as a text");
    }
}

std::string writeValue(const ValueType& type, const void* value) {
    switch (type.kind) {
        case ValueType::Bool: return *static_cast<const bool*>(value) ? "true" : "false";
        case ValueType::Int: return writeNumber<int>(value);
        case ValueType::Long: return writeNumber<long long>(value);
        case ValueType::Float: return writeNumber<float>(value);
        case ValueType::Double: return writeNumber<double>(value);
        case ValueType::Text: return *static_cast<const std::string*>(value);
        case ValueType::Enum: {
            int number = *static_cast<const int*>(value);
            const std::string* name = type.names->find(number);
            return name ? *name : std::to_string(number);
        }
        case ValueType::Custom: return type.print(value);
        case ValueType::List: {
            std::string all;
            // The cast only satisfies at(), which takes a changeable pointer; nothing is written.
            // An empty list gives an empty text, which reads back as no elements.
            for (size_t i = 0; i < type.count(value); i++)
                all += (i ? "," : "") + writeValue(*type.element, type.at(const_cast<void*>(value), i));
            return all;
        }
        default: throw std::invalid_argument("a " + type.name + " can't be written as a text");
    }
}

void readRecord(const TypeInfo& type, void* record, const XmlNode& node, std::string_view except) {
    for (auto [name, value] : node.attributes()) {
        if (name == except) continue;
        const Field* field = type.field(name);
        // The field is used unchecked below, so fail must not return.
        if (!field) node.fail(std::string(type.name) + " has no \"" + name + "\"");
        try {
            readValue(*field->type, field->of(record), value);
        } catch (const std::invalid_argument& e) { node.fail(std::string(name) + ": " + e.what()); }
    }
}
