#pragma once
// Reading and writing described values by their type: texts of authored files and tables.
#include <string>
#include <string_view>

#include "engine/core/describe.h"

class Json;
class XmlNode;

// Lists are written with commas, those of numbers also with blanks. Throws std::invalid_argument that says what was
// expected.
void readValue(const ValueType& type, void* value, std::string_view text);
std::string writeValue(const ValueType& type, const void* value);

// A described record as JSON and back. Unknown keys are ignored, missing ones leave the field as it is.
void readRecord(const TypeInfo& type, void* record, const Json& json);
Json writeRecord(const TypeInfo& type, const void* record);
void readJson(const ValueType& type, void* value, const Json& json);  // the same for any value

// The attributes of an authored element, all but one. What the record doesn't know is a mistake in the file.
void readRecord(const TypeInfo& type, void* record, const XmlNode& node, std::string_view except = "");
