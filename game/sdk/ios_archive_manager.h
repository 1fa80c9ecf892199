#pragma once
// Gathers the ".bin" files of the player's data folder in one, and writes them back. Developers' tests make such files;
// what players save is in none of them.
#include <string>

class IOSArchiveManager {
public:
    static void ReadAllBin();   // into Archive/alldic.bin
    static void WriteAllBin();  // and back
    static void UploadArchive() { ReadAllBin(); }
    static void DownloadArchive() { WriteAllBin(); }
    static void TestOfRead() { ReadAllBin(); }
    static void TestOfWrite() { WriteAllBin(); }
    static std::string fileOf(const std::string& name);  // in that folder, whatever folders the name has
};
