#pragma once
// Start options, declared where they are used:
//     static const Option picture("picture", "FILE", "write a picture of the first frame and end");
//     if (picture) savePicture(picture.text());
// They are given as --picture FILE, --picture=FILE or in the environment as VANTORIX_PICTURE; a switch as --offline or
// VANTORIX_OFFLINE=1. The command line wins. Two declarations of one name share its value.
#include <string>
#include <string_view>
#include <vector>

class Option {
public:
    Option(std::string name, std::string value, std::string help);  // without a value it is a switch
    explicit operator bool() const;                                 // given, and not as "", "0", "false", "no" or "off"
    std::string text(std::string_view fallback = "") const;
    int integer(int fallback = 0) const;  // the fallback also for what is no number
    double real(double fallback = 0) const;

private:
    std::string name;
};

// Takes the options out of the command line and returns what is wrong with it, one line each.
std::vector<std::string> readOptions(int count, const char* const* words);
std::string optionHelp();

void setOption(const std::string& name, std::string value);  // for tests and developer pages
void clearOption(const std::string& name);                   // back to what the environment says
