// Writes a header with the names in a folder's JSON tables as constants: name_constants FOLDER HEADER [COLUMN]
#include <iostream>

#include "engine/base/files.h"
#include "tools/tables/plain_tables.h"

int main(int count, char** words) try {
    if (count < 3) {
        std::cerr << "name_constants FOLDER HEADER [COLUMN]\n";
        return 2;
    }
    replaceFile(words[2], creatEnum(words[1], count > 3 ? words[3] : "Name"));
    std::cout << "创建枚举成功！\n";
} catch (const std::exception& e) {
    std::cerr << e.what() << "\n";
    return 1;
}
