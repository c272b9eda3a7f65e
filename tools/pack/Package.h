// The folder with the package. A file is only made again if it is missing, or if its input or this program has
// changed. Files that are no longer needed are deleted.
#pragma once
#include <functional>

#include "Names.h"

class Package {
public:
    explicit Package(fs::path folder);
    // `recipe` has everything that determines the content of the file, except its name. `write` makes the files,
    // several at a time.
    void add(const std::string& name, std::string recipe, std::function<std::string()> make);
    bool has(const std::string& name) const { return m_files.contains(name); }
    void write();

private:
    struct File {
        size_t recipe;
        std::function<std::string()> make;
    };
    fs::path m_folder;
    std::string m_packer;
    std::map<std::string, File> m_files;
};
