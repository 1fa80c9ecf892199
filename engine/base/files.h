#pragma once
// Whole files in one go. All throw a std::system_error that names the file.
#include <string>
#include <string_view>

std::string readFile(const std::string& path);

// The file holds the old bytes or the new ones at any moment, also after a power cut. Only the player can read it.
// With `earlier`, the old bytes go on under that name.
void replaceFile(const std::string& path, std::string_view bytes, const std::string& earlier = "");
// The same by a thread of its own, so that no frame waits for the disk. What can't be written is logged.
void replaceFileLater(const std::string& path, std::string bytes);
void finishFiles();  // waits for these: before one is read again, and when the game ends

void settleEarlier(const std::string& path, const std::string& earlier);  // ends what a kill has left half done

// Gives the bytes of a file another name, under which they stay when the file is replaced. Nothing is copied, but where
// the file system knows no such names.
void keepBytes(const std::string& path, const std::string& name);

// Under which name a damaged file stays beside the new one: one that nothing else has.
std::string damagedName(const std::string& path);
