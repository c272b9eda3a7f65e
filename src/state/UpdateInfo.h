// A newer version of the game.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct UpdateInfo {
    std::string platform;
    bool is_force = false;  // true if the player can't skip this version
    std::string file_path;  // address of the installation package; `file_md5` is its digest
    std::string file_md5;
    std::vector<std::string> update_c, correct_c;  // descriptions of new features, and of corrected faults
    int32_t addtime = 0;
    std::string version;
};
