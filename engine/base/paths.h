#pragma once
// Where files lie: what is authored, and what the game keeps for its player.
#include <string>
#include <string_view>

// A file or folder under content/, found whatever its letter case: contentPath("figures/heroes.xml"). What isn't there
// gives the path where it would be, for the message of whoever fails to open it.
std::string contentPath(std::string_view relative);

// A place in the player's data folder: ~/.local/share/vantorix, unless XDG_DATA_HOME or the option "data" says
// otherwise. The folders on the way are created, readable by the player only. "" is the folder itself.
std::string userPath(std::string_view relative);
std::string userFolder();                          // only its name, for who asks often
void stayInUserFolder(const std::string& folder);  // for a thread that works for one player, whatever the option says

// The player's data folder belongs to one running game at a time: two would write over each other's progress. The
// system gives it back when the program ends, however it ends.
class UserFolderClaim {
public:
    UserFolderClaim();
    ~UserFolderClaim();
    UserFolderClaim(const UserFolderClaim&) = delete;
    UserFolderClaim& operator=(const UserFolderClaim&) = delete;
    explicit operator bool() const { return isOurs; }  // false: another game plays there

private:
    int folder;
    bool isOurs;
};
