#pragma once
// A folder that lives as long as its test. While it does, the player's data folder lies in it.
#include <stdlib.h>

#include <filesystem>
#include <string>

#include "engine/base/options.h"

class TemporaryFolder {
public:
    TemporaryFolder() { setOption("data", path + "/data"); }
    ~TemporaryFolder() {
        clearOption("data");
        std::error_code busy;  // a server that is just ending may still write there
        for (int tries = 0; tries < 100 && std::filesystem::exists(path); tries++)
            std::filesystem::remove_all(path, busy);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    std::string operator/(const std::string& name) const { return path + "/" + name; }

private:
    static std::string make() {
        std::string name = std::filesystem::temp_directory_path() / "vantorix-XXXXXX";
        return mkdtemp(name.data());
    }
    const std::string path = make();
};
