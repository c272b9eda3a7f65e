// The pictures, sheets and tables in the download folder.
#pragma once
#include <map>
#include <string>

class GetFile {
public:
    static bool FileExist(const std::string& name, const std::string& folder, bool verifiesMd5);

    // What is expected of the files, and which of them have been compared with it.
    static inline std::map<std::string, std::string> s_gameFileMd5;
    static inline std::map<std::string, bool> s_gameFileMd5Checked;
};
