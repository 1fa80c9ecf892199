#pragma once
// What is authored for all players, in content/publisher/offers.xml: parameters, notices, gift codes, pages.
#include <string>

#include "engine/base/xml.h"

XmlNode offers();
bool isForbidden(const std::string& text);  // a name or a text that holds a forbidden word

// The SDK would open a web page of that name. Here the game gets the text, as "ShowPage" {"title", "text"}, and shows
// it in a window of its own.
void showPage(const std::string& name);
void showPage(const std::string& title, const std::string& text);  // one that is written for its reader
