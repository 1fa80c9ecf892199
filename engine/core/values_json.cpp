/*
 * Carries described values between memory and JSON. readJson and write are two switches on the
 * same kinds; they call themselves for list elements and go through readRecord and writeRecord for
 * nested records. Kinds without a case of their own travel as strings in the form of readValue and
 * writeValue. Links and happenings are passed over in reading and left out of written records.
 */
#include "engine/base/json.h"
#include "engine/core/values.h"

void readJson(const ValueType& type, void* value, const Json& json) {
    switch (type.kind) {
        case ValueType::Bool: *static_cast<bool*>(value) = json.truth(); break;
        case ValueType::Int: *static_cast<int*>(value) = json.integer(); break;
        case ValueType::Long: *static_cast<int64_t*>(value) = json.integer64(); break;
        case ValueType::Float: *static_cast<float*>(value) = float(json.real()); break;
        case ValueType::Double: *static_cast<double*>(value) = json.real(); break;
        case ValueType::Record: readRecord(type.record(), value, json); break;
        case ValueType::List:
            // The list gets its final size first, since at() needs the elements to exist; what it
            // held beyond that size is gone.
            if (!type.resize(value, json.size())) throw std::invalid_argument("too many values");
            for (size_t i = 0; i < json.size(); i++) readJson(*type.element, type.at(value, i), json[int(i)]);
            break;
        case ValueType::Link:
        case ValueType::Happening: break;  // belong to the scene
        // Here the rules for authored texts hold, so an enum is accepted by name and bad text
        // throws std::invalid_argument.
        default: readValue(type, value, json.text());
    }
}

// writeRecord keeps links and happenings away from here. One that arrived as the element of a list
// would fall through to writeValue, which throws for it.
static Json write(const ValueType& type, const void* value) {
    switch (type.kind) {
        case ValueType::Bool: return *static_cast<const bool*>(value);
        case ValueType::Int: return *static_cast<const int*>(value);
        case ValueType::Long: return *static_cast<const int64_t*>(value);
        case ValueType::Float: return *static_cast<const float*>(value);
        case ValueType::Double: return *static_cast<const double*>(value);
        case ValueType::Record: return writeRecord(type.record(), value);
        case ValueType::List: {
            Json list = Json::list();
            for (size_t i = 0; i < type.count(value); i++)
                list.add(write(*type.element, type.at(const_cast<void*>(value), i)));
            return list;
        }
        default: return writeValue(type, value);
    }
}

void readRecord(const TypeInfo& type, void* record, const Json& json) {
    // Goes by the fields, not by the keys, so the order of the keys doesn't matter.
    for (const Field& field : type.fields())
        if (const Json& part = json[field.name]; part.exists()) readJson(*field.type, field.of(record), part);
}

Json writeRecord(const TypeInfo& type, const void* record) {
    Json json = Json::object();
    for (const Field& field : type.fields())
        if (field.type->kind != ValueType::Link && field.type->kind != ValueType::Happening)
            json[field.name] = write(*field.type, field.of(record));
    return json;
}
