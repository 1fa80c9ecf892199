/*
 * Reads authored XML through pugixml while keeping that library out of the header: nodes carry
 * bare pointers, which element and attributeAt turn back into pugixml handles. XmlDocument::parse
 * keeps the source text beside the tree, so that an offset can be turned into a line for error
 * messages. Lookups that find nothing give an empty node, and looking further from there gives
 * empty results again.
 */
#include "engine/base/xml.h"

#include <algorithm>
#include <fstream>
#include <pugixml.hpp>
#include <sstream>

struct XmlDocument::Data {
    std::string name, text;
    pugi::xml_document xml;

    int lineAt(ptrdiff_t offset) const {
        size_t end = std::min<size_t>(std::max<ptrdiff_t>(offset, 0), text.size());
        return 1 + int(std::count(text.begin(), text.begin() + end, '\n'));
    }
};

static pugi::xml_node element(void* node) { return pugi::xml_node(static_cast<pugi::xml_node_struct*>(node)); }
static pugi::xml_node firstElement(pugi::xml_node node) {
    while (node && node.type() != pugi::node_element) node = node.next_sibling();
    return node;
}

const char* XmlNode::name() const { return element(node).name(); }
const char* XmlNode::text() const { return element(node).text().get(); }
const char* XmlNode::attribute(const char* name, const char* fallback) const {
    return element(node).attribute(name).as_string(fallback);
}
std::optional<std::string> XmlNode::find(const char* name) const {
    auto found = element(node).attribute(name);
    return found ? std::optional<std::string>(found.value()) : std::nullopt;
}
XmlNode XmlNode::child(const char* name) const {
    auto found = name ? element(node).child(name) : firstElement(element(node).first_child());
    return {found.internal_object(), document};
}
XmlNode XmlNode::next() const { return {firstElement(element(node).next_sibling()).internal_object(), document}; }
int XmlNode::line() const { return document->data->lineAt(element(node).offset_debug()); }
std::string XmlNode::place() const { return document->name() + ":" + std::to_string(line()); }
void XmlNode::fail(std::string_view message) const { throw AuthoringError(place() + ": " + std::string(message)); }

XmlNode::Attributes XmlNode::attributes() const { return {element(node).first_attribute().internal_object()}; }
static pugi::xml_attribute attributeAt(void* at) {
    return pugi::xml_attribute(static_cast<pugi::xml_attribute_struct*>(at));
}
XmlNode::Attribute XmlNode::Attributes::Iterator::operator*() const {
    return {attributeAt(at).name(), attributeAt(at).value()};
}
XmlNode::Attributes::Iterator& XmlNode::Attributes::Iterator::operator++() {
    at = attributeAt(at).next_attribute().internal_object();
    return *this;
}
// Stops at the first attribute that isn't listed: if "color" alone is allowed, an element with
// "colr" fails with its file and line.
void XmlNode::allow(std::initializer_list<std::string_view> names) const {
    for (auto [name, value] : attributes())
        if (std::find(names.begin(), names.end(), name) == names.end())
            fail("<" + std::string(this->name()) + "> has no \"" + name + "\"");
}

// These members are defined here because unique_ptr needs the whole of Data to destroy it, and the
// header just declares it.
XmlDocument::XmlDocument(std::unique_ptr<Data> d) : data(std::move(d)) {}
XmlDocument::XmlDocument(XmlDocument&&) noexcept = default;
XmlDocument& XmlDocument::operator=(XmlDocument&&) noexcept = default;
XmlDocument::~XmlDocument() = default;
const std::string& XmlDocument::name() const { return data->name; }
// Nodes point at this very object, so they must be taken anew after the document is moved.
XmlNode XmlDocument::root() const { return {data->xml.document_element().internal_object(), this}; }

XmlDocument XmlDocument::parse(std::string text, std::string name) {
    auto data = std::make_unique<Data>();
    data->name = std::move(name);
    data->text = std::move(text);
    // load_buffer parses a copy of its own, so data->text stays unchanged for counting lines.
    auto result = data->xml.load_buffer(data->text.data(), data->text.size());
    if (!result)
        throw AuthoringError(data->name + ":" + std::to_string(data->lineAt(result.offset)) + ": " +
                             result.description());
    return XmlDocument(std::move(data));
}

XmlDocument XmlDocument::load(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw AuthoringError(file + ": can't be read");
    std::ostringstream text;
    // An empty file leaves text empty; parse then throws, as there is no root element.
    text << in.rdbuf();
    return parse(std::move(text).str(), file);
}
