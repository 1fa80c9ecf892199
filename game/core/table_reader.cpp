#include "game/core/table_reader.h"

#include "engine/base/text.h"
#include "engine/core/values.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/table_file.h"
#include "game/ui/tips_window.h"

Global<std::vector<std::string>> LoadDatas::TablesRead;

namespace {
// Texts keep these characters as entities: that is how the tables have always shown them to the game.
std::string withEntities(std::string_view text) {
    if (text.find_first_of("<>&\"'") == text.npos) return std::string(text);
    std::string escaped;
    for (char c : text) {
        switch (c) {
            case '<': escaped += "&lt;"; break;
            case '>': escaped += "&gt;"; break;
            case '&': escaped += "&amp;"; break;
            case '"': escaped += "&quot;"; break;
            case '\'': escaped += "&apos;"; break;
            default: escaped += c;
        }
    }
    return escaped;
}

void readColumn(const ValueType& type, void* value, std::string_view text) {
    switch (type.kind) {
        case ValueType::Int: *static_cast<int*>(value) = parseInt(text); break;
        case ValueType::Float: *static_cast<float*>(value) = parseFloat(text); break;
        case ValueType::Text: *static_cast<std::string*>(value) = withEntities(text); break;
        case ValueType::Bool:
            *static_cast<bool*>(value) = text == "true" || (text != "false" && parseInt(text) != 0);
            break;
        case ValueType::List: {
            if (type.element->kind == ValueType::Text && text.find('.') != text.npos)
                throw std::invalid_argument("a list with a '.' holds numbers, not texts");
            if (!type.resize(value, 1 + std::count(text.begin(), text.end(), ',')))
                throw std::invalid_argument("too many values");
            for (size_t i = 0;; i++) {
                size_t comma = text.find(',');
                readColumn(*type.element, type.at(value, i), text.substr(0, comma));
                if (comma == text.npos) break;
                text.remove_prefix(comma + 1);
            }
            break;
        }
        default: readValue(type, value, text);
    }
}
}

LoadDatas::Filler::Filler(const TypeInfo& type) : fields(type.fields()) {
    for (size_t i = 0; i < fields.size(); i++) places.emplace(fields[i].name, i);
    for (const char* id : {"ID", "RoleID", "MapID", "GiftId", "ItemID", "MapId"})
        if (!fields.empty() && !std::strcmp(fields[0].name, id)) key = id;
}

void LoadDatas::Filler::operator()(const XmlNode& row, void* record) {
    for (auto [column, text] : row.attributes()) {
        if (next >= fields.size() || std::strcmp(fields[next].name, column)) {
            auto place = places.find(column);
            if (place == places.end()) {
                logWarning(row.place() + ": nothing reads " + column);
                place = places.emplace(column, fields.size()).first;
            }
            next = place->second;
            if (next == fields.size()) continue;
        }
        const Field& field = fields[next++];
        try {
            readColumn(*field.type, field.of(record), text);
        } catch (const std::invalid_argument& e) { row.fail(std::string(column) + ": " + e.what()); }
    }
}

bool LoadDatas::isRow(const XmlNode& node, const std::string& tag) {
    auto columns = node.attributes();
    if (node.name() == tag && columns.begin() != columns.end()) return true;
    MDebug::Log(std::string("Null -- ") + node.name());
    return false;
}

// At the start a page says which table is broken. Later the player wonders why his press does nothing.
static Global<std::map<std::string, double>> toldAt;
static void tellOfBroken(const std::string& table) {
    constexpr double kPause = 5;  // a page may ask in each frame
    auto told = toldAt->find(table);
    if (!DataManager::LoadOver || (told != toldAt->end() && Clock::real() - told->second < kPause)) return;
    toldAt.get()[table] = Clock::real();
    sayTip(fillIn("数据表 {0} 读取失败，请重新安装游戏", table));
}

void LoadDatas::readRows(const std::string& xmlName, const std::string& tag, const TypeInfo& type,
                         void* (*add)(void* rows), void* rows, std::vector<int>* keys) try {
    XmlDocument document = ReadData(xmlName);
    Filler fill(type);
    for (XmlNode node : document.root()) {
        if (keys ? node.name() != tag : !isRow(node, tag)) continue;
        fill(node, add(rows));
        if (keys) keys->push_back(fill.key ? keyOf(node, fill.key) : int(keys->size()) + 1);
    }
} catch (const std::exception&) {
    tellOfBroken(replace(xmlName, "ConfigData/", ""));
    throw;
}

std::vector<TableAtStart*>& TableAtStart::all() {
    static std::vector<TableAtStart*> tables;
    return tables;
}
TableAtStart::TableAtStart(int step, const char* name, Read read) : step(step), name(name), read(read) {
    all().push_back(this);
}
TableAtStart::~TableAtStart() { std::erase(all(), this); }

int LoadDatas::keyOf(const XmlNode& row, const char* column) {
    auto text = row.find(column);
    if (!text) row.fail(std::string("there is no ") + column);
    if (auto key = readInt(*text)) return *key;
    row.fail(std::string(column) + " can't be '" + *text + "'");
}

std::map<int, int> LoadDatas::LoadSingleData(const std::string& xml, const std::string& tag, const char* key,
                                             const char* value) {
    XmlDocument document = ReadData(xml);
    std::map<int, int> values;
    for (XmlNode row : document.root()) {
        if (row.name() != tag) continue;
        if (!values.emplace(keyOf(row, key), keyOf(row, value)).second) row.fail(std::string(key) + " comes twice");
    }
    return values;
}

XmlDocument LoadDatas::ReadData(const std::string& xmlName) {
    std::string name = replace(xmlName, "ConfigData/", "");
    XmlDocument document = XmlDocument::parse(readTable(name), name + ".bin");
    TablesRead->push_back(name);
    return document;
}

std::string LoadDatas::ReadBinData(const std::string& xmlName) {
    return readTable(replace(xmlName, "ConfigData/", ""));
}
