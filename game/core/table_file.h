#pragma once
// The form in which the packed tables are stored: an XML text, enciphered with the table key, inside an envelope.
//     XmlDocument heroes = XmlDocument::parse(readTable("Hero"), "Hero");
// What can't be read throws std::runtime_error, which names the file and what is wrong with it.
#include <string>
#include <string_view>

std::string readTable(std::string_view name);
void readTableAhead(std::string_view name);  // beside the game: unpacking a large one takes longer than a frame
std::string tablePath(std::string_view name);  // the letter case of names counts

std::string packTable(std::string_view text);
std::string unpackTable(std::string_view bytes);

// The envelope alone: a serialized stream with one text in it.
std::string envelop(std::string_view text);
std::string_view openEnvelope(std::string_view bytes);  // a part of them

// The enciphered text inside, in Base64. Values of old saves are written the same way.
std::string encipherText(std::string_view text);
std::string decipherText(std::string_view base64);
