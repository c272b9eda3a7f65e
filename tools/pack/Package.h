// The folder that the packer fills. A file is made anew only when its recipe has changed, and what nobody asks for any
// more is removed.
#pragma once
#include <functional>

#include "Names.h"

class Package {
public:
    explicit Package(fs::path folder);
    // `recipe` is all that decides about the file's bytes. Files are made at the end, several at a time.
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
