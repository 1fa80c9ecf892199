#pragma once
// An answer of the publisher's that lists files to download.
#include <optional>
#include <string>
#include <vector>

struct QResModelItem {
    std::string name, version, url;
};

struct QResModel {
    int status = 0;
    std::string jsonData;                              // the whole answer
    std::optional<std::vector<QResModelItem>> models;  // none if it lists nothing

    static std::optional<QResModel> parse(const std::string& reply);  // none if it is no answer
};
