#pragma once
// Reading authored XML. Nodes are light views into their document and must not outlive it.
#include <initializer_list>
#include <iterator>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

// What is wrong with an authored file, with its place: "content/x.xml:12: unknown field 'colr'".
struct AuthoringError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class XmlDocument;

class XmlNode {
public:
    XmlNode() = default;
    explicit operator bool() const { return node != nullptr; }
    const char* name() const;
    const char* text() const;  // of the element itself, "" if there is none
    const char* attribute(const char* name, const char* fallback = "") const;
    std::optional<std::string> find(const char* name) const;  // absent apart from empty
    XmlNode child(const char* name = nullptr) const;          // the first element, or the first of that name
    XmlNode next() const;                                     // the next element beside this one
    int line() const;
    std::string place() const;                               // "file:line"
    [[noreturn]] void fail(std::string_view message) const;  // throws an AuthoringError with the place

    // for (auto [name, value] : node.attributes())
    struct Attribute {
        const char* name;
        const char* value;
    };
    struct Attributes {
        struct Iterator {
            void* at;
            Attribute operator*() const;
            Iterator& operator++();
            bool operator!=(Iterator o) const { return at != o.at; }
        };
        void* first;
        Iterator begin() const { return {first}; }
        Iterator end() const { return {nullptr}; }
    };
    Attributes attributes() const;
    void allow(std::initializer_list<std::string_view> attributes) const;  // fails if it has another one

    // for (XmlNode child : node)
    struct Children;
    Children begin() const;
    Children end() const;

private:
    friend class XmlDocument;
    XmlNode(void* n, const XmlDocument* d) : node(n), document(d) {}
    void* node = nullptr;
    const XmlDocument* document = nullptr;
};

struct XmlNode::Children {
    XmlNode at;
    XmlNode operator*() const { return at; }
    Children& operator++() {
        at = at.next();
        return *this;
    }
    bool operator!=(const Children& o) const { return at.node != o.at.node; }
};
inline XmlNode::Children XmlNode::begin() const { return {child()}; }
inline XmlNode::Children XmlNode::end() const { return {}; }

class XmlDocument {
public:
    // Both throw an AuthoringError that names the place of a mistake.
    static XmlDocument parse(std::string text, std::string name);
    static XmlDocument load(const std::string& file);
    XmlDocument(XmlDocument&&) noexcept;
    XmlDocument& operator=(XmlDocument&&) noexcept;
    ~XmlDocument();
    XmlNode root() const;
    const std::string& name() const;

private:
    friend class XmlNode;
    struct Data;
    explicit XmlDocument(std::unique_ptr<Data> data);
    std::unique_ptr<Data> data;
};
