// Packs the authored tables: pack_tables content/tables build/tables. With --show NAME it prints the finished table
// instead.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>

#include "game/core/table_file.h"
#include "tools/tables/check.h"
#include "tools/tables/table.h"

static bool isSame(const std::string& file, const std::string& bytes) {
    std::ifstream in(file, std::ios::binary);
    return in && std::string{std::istreambuf_iterator<char>(in), {}} == bytes;
}

int main(int count, char** words) try {
    if (count < 3) {
        std::cerr << "pack_tables AUTHORED_FOLDER PACKED_FOLDER, or pack_tables AUTHORED_FOLDER --show TABLE\n";
        return 2;
    }
    Tables tables(words[1]);
    std::string target = words[2];
    if (target == "--show" && count == 4) {
        std::cout << tableText(tables(words[3]));
        return 0;
    }
    std::vector<std::string> mistakes = checkTables(tables);
    for (const std::string& mistake : mistakes) std::cerr << mistake << "\n";
    if (!mistakes.empty()) return 1;

    std::filesystem::create_directories(target);
    for (const std::string& name : tables.names()) {
        std::string file = target + "/" + name + ".bin", bytes = packTable(tableText(tables(name)));
        if (isSame(file, bytes)) continue;
        std::ofstream out(file, std::ios::binary);
        if (!(out << bytes).flush()) throw std::runtime_error("can't write " + file);
    }
} catch (const std::exception& e) {
    std::cerr << e.what() << "\n";
    return 1;
}
