#include "game/sdk/account/simple_my_json.h"

#include "engine/base/text.h"

constexpr int kDeepestJson = 200;
constexpr std::string_view kBlanks = " \t\r\n";

JsonItem::JsonItem(std::unique_ptr<IJsonNode> made) : node(std::move(made)) {
    if (!node) throw std::invalid_argument("a JSON array or object has no empty places");
}
JsonItem::JsonItem(double number) : node(std::make_unique<JsonNodeValueNumber>(number)) {}
JsonItem::JsonItem(std::string text) : node(std::make_unique<JsonNodeValueString>(std::move(text))) {}
std::unique_ptr<IJsonNode> JsonItem::fromTruth(bool truth) { return std::make_unique<JsonNodeValueNumber>(truth); }

void IJsonNode::misuse(const char* operation) const {
    constexpr const char* kNames[] = {"number", "text", "array", "object"};
    throw JsonMisuse(std::string("a JSON ") + kNames[int(type())] + " has no " + operation);
}

// ---- Reading ------------------------------------------------------------------------------------------------------

// The kind of node that begins with this character; none if it is blank
static std::unique_ptr<IJsonNode> ScanFirst(char c) {
    if (kBlanks.find(c) != kBlanks.npos) return nullptr;
    if (c == '"') return std::make_unique<JsonNodeValueString>();
    if (c == '[') return std::make_unique<JsonNodeArray>();
    if (c == '{') return std::make_unique<JsonNodeObject>();
    return std::make_unique<JsonNodeValueNumber>();
}

// The node that begins at the cursor; none if there is a blank, which is passed over
static std::unique_ptr<IJsonNode> scanNode(ScanObj& scan) {
    auto node = ScanFirst(scan.json[scan.seed]);
    if (!node) {
        scan.seed++;
        return node;
    }
    if (++scan.depth > kDeepestJson) throw std::runtime_error("too many nodes in nodes");
    node->Scan(scan);
    scan.depth--;
    return node;
}

std::unique_ptr<IJsonNode> SimpleMyJson::Parse(std::string_view text) try {
    ScanObj scan{text};
    std::unique_ptr<IJsonNode> root;
    while (!root && scan.seed < text.size()) root = scanNode(scan);
    return root;
} catch (...) { std::throw_with_nested(std::runtime_error("parse err:" + std::string(text))); }

void JsonNodeValueNumber::Scan(ScanObj& scan) {
    std::string text;
    for (; scan.seed < scan.json.size(); scan.seed++) {
        const char c = scan.json[scan.seed];
        if (c == ' ' || c == ',' || c == ']' || c == '}') break;
        if (c != '\n') text += c;
    }
    if (equalIgnoringCase(text, "true")) SetBool(true);
    else if (equalIgnoringCase(text, "false")) SetBool(false);
    else if (equalIgnoringCase(text, "null")) SetNull();
    else if (auto number = readDouble(text)) value = *number;
    else throw std::runtime_error("'" + text + "' is no number");
}

static bool isWordCharacter(char16_t c) { return c < 128 && (std::isalnum(c) || c == '_'); }

// Codes stand for UTF-16 units: two of them can make one character.
static std::string decodeCodes(const std::string& source) {
    const std::u16string text = toUtf16(source);
    std::u16string decoded;
    for (size_t at = 0; at < text.size();) {
        const std::u16string_view code = std::u16string_view(text).substr(at, 6);
        if (code.size() < 6 || !code.starts_with(u"\\u") ||
            !std::all_of(code.begin() + 2, code.end(), isWordCharacter)) {
            decoded += text[at++];
            continue;
        }
        const std::string digits(code.begin() + 2, code.end());
        size_t read = 0;
        if (std::isxdigit(uint8_t(digits[0]))) decoded += char16_t(std::stoul(digits, &read, 16));
        if (read != digits.size()) throw std::runtime_error("'" + digits + "' is no character's code");
        at += code.size();
    }
    return toUtf8(decoded);
}

void JsonNodeValueString::Scan(ScanObj& scan) {
    bool hasCodes = false;
    value.clear();
    for (scan.seed++; scan.seed < scan.json.size(); scan.seed++) {
        char c = scan.json[scan.seed];
        if (c == '"') break;
        if (c == '\\') {
            if (++scan.seed == scan.json.size()) break;
            c = scan.json[scan.seed];
            if (c == 'u') {
                value += '\\';
                hasCodes = true;
            }
        }
        value += c;
    }
    if (scan.seed < scan.json.size()) scan.seed++;
    if (hasCodes) value = decodeCodes(value);
}

void JsonNodeArray::Scan(ScanObj& scan) {
    for (scan.seed++; scan.seed < scan.json.size();) {
        const char c = scan.json[scan.seed];
        if (c == ',' || c == ']') scan.seed++;
        if (c == ']') return;
        if (c == ',') continue;
        if (auto item = scanNode(scan)) push_back(std::move(item));
    }
}

void JsonNodeObject::Scan(ScanObj& scan) {
    enum { BeforeKey, InKey, BeforeValue } state = BeforeKey;
    std::string key;
    for (scan.seed++; scan.seed < scan.json.size();) {
        const char c = scan.json[scan.seed];
        const bool isBetween = state != InKey && (c == ',' || c == ':');
        if (state == BeforeValue && c != '}' && !isBetween) {
            if (auto item = scanNode(scan)) {
                Add(key, std::move(item));
                state = BeforeKey;
            }
            continue;
        }
        scan.seed++;
        if (c == '}') return;
        if (state == BeforeKey && c == '"') {
            key.clear();
            state = InKey;
        } else if (state == InKey) {
            if (c == '"') state = BeforeValue;
            else key += c;
        }
    }
}

// ---- Writing ------------------------------------------------------------------------------------------------------

std::string IJsonNode::ToString() const {
    if (type() == jsontype::Value_String) return AsString();
    std::string text;
    ConvertToString(text);
    return text;
}

void IJsonNode::writeItems(std::string& sb, Form form, std::string_view brackets, const auto& items, auto writeItem) {
    const bool hasLines = form.spaces >= 0;
    const std::string margin(size_t(std::max(form.spaces, 0)), ' ');
    const Form inner{form.isPhp, hasLines ? form.spaces + 4 : -1};
    sb += form.isPhp ? "Array(" : std::string(1, brackets[0]);
    if (hasLines) sb += '\n';
    for (size_t left = items.size(); auto& item : items) {
        sb += margin;
        writeItem(item, inner);
        if (--left) sb += ',';
        if (hasLines) sb += '\n';
    }
    sb += margin;
    sb += form.isPhp ? ')' : brackets[1];
}

void JsonNodeValueNumber::write(std::string& sb, Form) const {
    char number[40];
    std::snprintf(number, sizeof number, "%.15G", value + 0.);  // which makes -0 a plain one
    sb += isBool ? (bool(*this) ? "true" : "false") : isNull ? "null" : number;
}
void JsonNodeValueString::write(std::string& sb, Form) const {
    sb += '"' + replace(replace(value, "\\", "\\\\"), "\"", "\\\"") + '"';
}
void JsonNodeArray::write(std::string& sb, Form form) const {
    const std::vector<std::unique_ptr<IJsonNode>>& items = *this;
    writeItems(sb, form, "[]", items, [&](auto& item, Form inner) { item->write(sb, inner); });
}
void JsonNodeObject::write(std::string& sb, Form form) const {
    writeItems(sb, form, "{}", *this, [&](auto& member, Form inner) {
        sb +=
            '"' + member.first + '"' + (form.isPhp ? "=>" : ":");  // no key needs more: none that was read has a quote
        member.second->write(sb, inner);
    });
}

// ---- Values -------------------------------------------------------------------------------------------------------

void JsonNodeValueNumber::SetNull() {
    isNull = true;
    isBool = false;
}
void JsonNodeValueNumber::SetBool(bool v) {
    value = v;
    isBool = true;
    isNull = false;
}

static void demandKind(bool isThat) {
    if (!isThat) throw std::runtime_error("Value type 不同");
}
double JsonNodeValueNumber::AsDouble() const {
    demandKind(!isBool && !isNull);
    return value;
}
int JsonNodeValueNumber::AsInt() const { return cut(AsDouble()); }
bool JsonNodeValueNumber::AsBool() const {
    demandKind(isBool);
    return bool(*this);
}
std::string JsonNodeValueNumber::AsString() const {
    if (isNull) return "null";
    return isBool ? (value == 1 ? "true" : "false") : ToString();
}
void JsonNodeValueNumber::SetValue(const JsonItem& item) {
    auto number = dynamic_cast<const JsonNodeValueNumber*>(item.node.get());
    if (!number) return IJsonNode::SetValue(item);
    *this = *number;
}

int JsonNodeValueString::AsInt() const {
    if (auto number = readInt(value)) return *number;
    throw std::invalid_argument(value + " can't parse to int!");
}
void JsonNodeValueString::SetValue(const JsonItem& item) {
    auto text = dynamic_cast<const JsonNodeValueString*>(item.node.get());
    if (!text) return IJsonNode::SetValue(item);
    value = text->value;
}

// ---- What is in a node --------------------------------------------------------------------------------------------

IJsonNode* JsonNodeArray::Get(std::string_view path) {
    if (path.empty()) return this;
    const size_t open = path.find('[');
    const size_t close = open == path.npos ? path.npos : path.find(']', open);
    if (close == path.npos) return nullptr;
    const int index = parseInt(path.substr(open + 1, close - open - 1));
    return index >= 0 && index < GetListCount() ? at(size_t(index))->Get(path.substr(close + 1)) : nullptr;
}

// Takes the first key off the path: name, "name", [name] or ["name"]
static std::optional<std::string> takeKey(std::string_view& path) {
    path.remove_prefix(std::min(path.find_first_not_of(". "), path.size()));
    const bool isBracketed = path.starts_with('[');
    if (isBracketed) path.remove_prefix(1);
    const bool isQuoted = path.starts_with('"');
    if (isQuoted) path.remove_prefix(1);

    size_t end = isQuoted      ? path.find('"')
                 : isBracketed ? path.find(']')
                               : std::min(path.find_first_of("[."), path.size());
    if (end == path.npos) return {};
    const std::string key(path.substr(0, end));
    if (isQuoted && isBracketed) end = path.find(']', end);
    if (end == path.npos || (key.empty() && !isQuoted)) return {};
    path.remove_prefix(isQuoted || isBracketed ? end + 1 : end);
    return key;
}

IJsonNode* JsonNodeObject::Get(std::string_view path) {
    if (path.empty()) return this;
    const auto key = takeKey(path);
    const auto member = key ? find(*key) : end();
    return member == end() ? nullptr : member->second->Get(path);
}
void JsonNodeObject::Add(const std::string& key, JsonItem item) {
    if (contains(key)) throw std::invalid_argument("a JSON object has '" + key + "' already");
    SetDictValue(key, std::move(item));
}
