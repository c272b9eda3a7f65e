// A newer version of the game.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct UpdateInfo {
    std::string platform;
    bool is_force = false;  // the player cannot leave it out
    std::string file_path;  // the package's address, and its MD5
    std::string file_md5;
    std::vector<std::string> update_c, correct_c;  // what is new, and what was corrected
    int32_t addtime = 0;
    std::string version;
};
