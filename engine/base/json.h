#pragma once
// JSON values that keep what they were read from: members in order, numbers in their source text.
//     Json reply = Json::parse(text);
//     std::string uid = reply["data"]["list"][0]["uid"].text();
//     Json order;
//     order["goods"]["id"] = 5001;
// Nothing here throws: what is missing reads as absent, and getters give their fallback for what they can't read.
#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

template <class Key, class Value>
class OrderedMap;

class Json {
public:
    enum Kind { Absent, Null, Bool, Number, Text, List, Object };

    Json() = default;  // absent
    Json(std::nullptr_t) : own(Null) {}
    Json(const char* text) : own(Text), words(text) {}
    Json(std::string_view text) : own(Text), words(text) {}
    Json(std::string text) : own(Text), words(std::move(text)) {}
    Json(std::same_as<bool> auto truth) : own(Bool), words(truth ? "true" : "false") {}
    template <std::integral N>
    requires(!std::same_as<N, bool>) Json(N number) : own(Number), words(std::to_string(number)) {}
    Json(float number);
    Json(double number);
    static Json list(std::vector<Json> items = {});
    static Json object();

    // Absent if the text isn't JSON; `mistake` then tells what is wrong and where.
    static Json parse(std::string_view text, std::string* mistake = nullptr);
    std::string write() const;  // without white space

    Kind kind() const;
    bool is(Kind k) const { return kind() == k; }
    bool exists() const { return !is(Absent) && !is(Null); }

    // Numbers and texts serve alike: 12 and "12" are both the integer 12 and the text "12". So does 12.0, not 12.5.
    std::string text(std::string_view fallback = "") const;  // a list or an object gives its JSON
    int integer(int fallback = 0) const;
    int64_t integer64(int64_t fallback = 0) const;
    double real(double fallback = 0) const;
    bool truth(bool fallback = false) const;  // a number is true unless it is 0

    // Reading a missing member never adds it; giving it a value does, and makes an absent or null value an object.
    Json& operator[](std::string_view key) &;
    const Json& operator[](std::string_view key) const&;
    const Json& operator[](int index) & { return std::as_const(*this)[index]; }
    const Json& operator[](int index) const&;
    void add(Json item);  // makes an absent or null value a list
    bool erase(std::string_view key);
    size_t size() const;  // of a list or an object

    // for (auto& item : json.items()) ...    for (auto [key, value] : json.members()) ...
    const std::vector<Json>& items() const&;                                   // none unless this is a list
    std::vector<std::pair<const std::string&, const Json&>> members() const&;  // none unless this is an object

    // Parts of a temporary live on their own: for (auto& hero : Json::parse(text)["heroes"].items())
    Json operator[](std::string_view key) && { return std::move((*this)[key]); }
    Json operator[](int index) && { return std::as_const(*this)[index]; }
    std::vector<Json> items() && { return std::move(elements); }
    void members() && = delete;  // give the object a name first

    Json(const Json&);
    Json(Json&&) noexcept;
    Json& operator=(Json) noexcept;
    ~Json();

private:
    friend class JsonReader;
    void writeTo(std::string& out) const;

    Kind own = Absent;
    std::string words;  // of a text; the source of a number or a bool
    std::vector<Json> elements;
    std::shared_ptr<OrderedMap<std::string, Json>> fields;  // never shared; those that were only asked for are absent
};
