#pragma once
// The JSON of the account service: read more freely than elsewhere (engine/base/json.h), and written in its own form.
//     std::unique_ptr<IJsonNode> reply = SimpleMyJson::Parse(text);
//     std::string name = reply->Get("content.uname")->AsString();
// A node does what its kind can do; whatever else is asked of it throws JsonMisuse.
#include <cmath>
#include <stdexcept>

#include "engine/base/numbers.h"
#include "engine/base/ordered_map.h"

enum class jsontype { Value_Number, Value_String, Array, Object };

struct JsonMisuse : std::logic_error {
    using std::logic_error::logic_error;
};

class IJsonNode;
class JsonNodeArray;
class JsonNodeObject;
struct ScanObj {
    std::string_view json;
    size_t seed = 0;  // the next character
    int depth = 0;    // of nodes in nodes
};

// What an array or an object takes: a node, or the value for a new one.
struct JsonItem {
    std::unique_ptr<IJsonNode> node;
    template <std::derived_from<IJsonNode> Node>
    JsonItem(std::unique_ptr<Node> made) : JsonItem(std::unique_ptr<IJsonNode>(std::move(made))) {}
    JsonItem(std::unique_ptr<IJsonNode> made);
    JsonItem(std::same_as<bool> auto truth) : JsonItem(fromTruth(truth)) {}
    JsonItem(double number);
    JsonItem(int number) : JsonItem(double(number)) {}
    JsonItem(std::string text);
    JsonItem(const char* text) : JsonItem(std::string(text)) {}

private:
    static std::unique_ptr<IJsonNode> fromTruth(bool truth);
};

class IJsonNode {
public:
    virtual ~IJsonNode() = default;
    virtual jsontype type() const = 0;

    // ---- As text. With `spacesub` each item has a line of its own, so many blanks from the left; PHP reads the
    // others.
    std::string ToString() const;  // a text stands without its quotes
    void ConvertToString(std::string& sb) const { write(sb, {}); }
    void ConvertToStringPhp(std::string& sb) const { write(sb, {.isPhp = true}); }
    void ConvertToStringWithFormat(std::string& sb, int spacesub) const { write(sb, {false, spacesub}); }
    void ConvertToStringPhpWithFormat(std::string& sb, int spacesub) const { write(sb, {true, spacesub}); }
    virtual void Scan(ScanObj& scan) = 0;  // reads itself from there on

    // ---- Values
    virtual double AsDouble() const { misuse("AsDouble"); }
    virtual int AsInt() const { misuse("AsInt"); }
    virtual bool AsBool() const { misuse("AsBool"); }
    virtual bool IsNull() const { return false; }
    virtual std::string AsString() const { misuse("AsString"); }
    virtual void SetValue(const JsonItem&) { misuse("SetValue"); }

    // ---- What is in it. Get follows a path such as content.list[2].name or ["a.b"], and finds none if it leads
    // nowhere.
    virtual IJsonNode* Get(std::string_view path) { return path.empty() ? this : nullptr; }
    virtual IJsonNode& GetArrayItem(int) { misuse("GetArrayItem"); }
    virtual IJsonNode& GetDictItem(const std::string&) { misuse("GetDictItem"); }
    virtual void AddArrayValue(JsonItem) { misuse("AddArrayValue"); }
    virtual void SetArrayValue(int, JsonItem) { misuse("SetArrayValue"); }
    virtual void SetDictValue(const std::string&, JsonItem) { misuse("SetDictValue"); }
    virtual JsonNodeArray& AsList() { misuse("AsList"); }
    virtual JsonNodeObject& asDict() { misuse("asDict"); }
    virtual bool HaveDictItem(const std::string&) const { misuse("HaveDictItem"); }
    virtual int GetListCount() const { misuse("GetListCount"); }

protected:
    struct Form {
        bool isPhp = false;
        int spaces = -1;  // all in one line
    };
    virtual void write(std::string& sb, Form form) const = 0;
    static void writeItems(std::string& sb, Form form, std::string_view brackets, const auto& items, auto writeItem);
    friend class JsonNodeArray;
    friend class JsonNodeObject;

private:
    [[noreturn]] void misuse(const char* operation) const;
};

class JsonNodeValueNumber : public IJsonNode {  // a truth value or null, too
public:
    double value = 0;
    bool isBool = false, isNull = false;
    JsonNodeValueNumber() = default;
    explicit JsonNodeValueNumber(double number) : value(number) {}
    explicit JsonNodeValueNumber(std::same_as<bool> auto truth) : value(truth), isBool(true) {}
    void SetNull();
    void SetBool(bool v);
    explicit operator bool() const { return std::trunc(value) != 0; }
    explicit operator double() const { return value; }
    explicit operator float() const { return float(value); }
    explicit operator int() const { return cut(value); }
    explicit operator uint32_t() const {
        return value < 0 ? uint32_t(cut(value)) : uint32_t(std::min(value, 4294967295.));
    }

    jsontype type() const override { return jsontype::Value_Number; }
    void Scan(ScanObj& scan) override;
    double AsDouble() const override;
    int AsInt() const override;
    bool AsBool() const override;
    bool IsNull() const override { return isNull; }
    std::string AsString() const override;
    void SetValue(const JsonItem& item) override;

protected:
    void write(std::string& sb, Form form) const override;
};

class JsonNodeValueString : public IJsonNode {
public:
    std::string value;
    JsonNodeValueString() = default;
    explicit JsonNodeValueString(std::string text) : value(std::move(text)) {}

    jsontype type() const override { return jsontype::Value_String; }
    void Scan(ScanObj& scan) override;
    int AsInt() const override;
    std::string AsString() const override { return value; }
    void SetValue(const JsonItem& item) override;

protected:
    void write(std::string& sb, Form form) const override;
};

class JsonNodeArray : public IJsonNode, public std::vector<std::unique_ptr<IJsonNode>> {
public:
    jsontype type() const override { return jsontype::Array; }
    void Scan(ScanObj& scan) override;
    IJsonNode* Get(std::string_view path) override;
    IJsonNode& GetArrayItem(int index) override { return *at(size_t(index)); }
    void AddArrayValue(JsonItem item) override { push_back(std::move(item.node)); }
    void SetArrayValue(int index, JsonItem item) override { at(size_t(index)) = std::move(item.node); }
    JsonNodeArray& AsList() override { return *this; }
    int GetListCount() const override { return int(size()); }

protected:
    void write(std::string& sb, Form form) const override;
};

class JsonNodeObject : public IJsonNode, public OrderedMap<std::string, std::unique_ptr<IJsonNode>> {
public:
    jsontype type() const override { return jsontype::Object; }
    void Scan(ScanObj& scan) override;
    IJsonNode* Get(std::string_view path) override;
    template <class T>  // bool, double, int or std::string
    T Get(std::string_view path, T defaultV) {
        IJsonNode* node = Get(path);
        if (!node) return defaultV;
        if constexpr (std::same_as<T, bool>) return node->AsBool();
        else if constexpr (std::same_as<T, double>) return node->AsDouble();
        else if constexpr (std::same_as<T, int>) return node->AsInt();
        else return node->AsString();
    }
    IJsonNode& GetDictItem(const std::string& key) override { return *at(key); }
    void Add(const std::string& key, JsonItem item);  // throws if the key is there
    void SetDictValue(const std::string& key, JsonItem item) override { (*this)[key] = std::move(item.node); }
    JsonNodeObject& asDict() override { return *this; }
    bool HaveDictItem(const std::string& key) const override { return contains(key); }

protected:
    void write(std::string& sb, Form form) const override;
};

struct SimpleMyJson {
    // Nothing if the text is blank. A text that can't be read throws a std::runtime_error, which quotes all of it.
    static std::unique_ptr<IJsonNode> Parse(std::string_view text);
};
