#include "game/sdk/cloud_container.h"

#include <stdexcept>

#include "engine/base/numbers.h"
#include "engine/base/text.h"

// The first line tells the length of the header, itself included, and is filled up to 16 characters.
static constexpr size_t kLengthLine = 16;
static const std::string kBetween = "|||", kEnd = "0123456789876543210";

std::string QUtil::zipFile(const Files& files) {
    std::string lines = "\n" + textOf(files.size()) + "\n", bytes;
    for (auto& [name, file] : files) {
        lines += textOf(file.size()) + kBetween + name + "\n";
        bytes += file;
    }
    lines += kEnd + "\n";
    std::string length = textOf(kLengthLine + lines.size());
    length.resize(kLengthLine, '-');
    return length + lines + bytes;
}

namespace {
class ContainerHeader {
public:
    explicit ContainerHeader(std::string_view container) : rest(container) {}
    std::string line() {
        size_t end = rest.find('\n');
        if (end == rest.npos) throw std::invalid_argument("the header ends too early");
        std::string line(rest.substr(0, end));
        rest.remove_prefix(end + 1);
        return line;
    }

private:
    std::string_view rest;
};

bool isFileName(const std::string& name) {
    return !name.empty() && name != "." && name != ".." && name.find_first_of("/\\") == name.npos;
}
}

QUtil::Files QUtil::unZipFile(std::string_view container) {
    ContainerHeader header(container);
    int start = readInt(trim(header.line(), "-"), 0), count = readInt(header.line(), 0);
    if (start <= 0 || size_t(start) > container.size()) throw std::invalid_argument("the header has no good length");
    if (count < 2) throw std::invalid_argument("there are too few files");
    std::string_view bytes = container.substr(size_t(start));
    Files files;
    while (count-- > 0) {
        auto parts = split(header.line(), kBetween);
        if (parts.size() < 2) throw std::invalid_argument("a file has no name");
        const std::string name = trim(parts[1]);
        const auto size = readInt64(trim(parts[0]));
        if (!isFileName(name)) throw std::invalid_argument("this isn't the name of a file: " + name);
        if (!size || *size < 0 || size_t(*size) > bytes.size()) throw std::invalid_argument(name + " isn't whole");
        files[name] = bytes.substr(0, size_t(*size));
        bytes.remove_prefix(size_t(*size));
    }
    return files;
}
