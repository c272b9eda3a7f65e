/*
 * Turns relative names into paths by putting the storage directory or the package's assets folder
 * before them and testing which place has a regular file. `read` resolves a name with `fullPath`
 * and hands the result to `readAt`, where an empty path means that nothing was found. The two
 * directories are plain strings without a lock, so they must be set before other threads look up
 * names.
 */
#include "engine/Files.h"

#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>

static std::string storageDirectory, packageDirectory;

void Files::setStorage(std::string directory) { storageDirectory = std::move(directory); }
const std::string& Files::storage() { return storageDirectory; }
void Files::setPackage(std::string directory) { packageDirectory = std::move(directory); }
const std::string& Files::package() { return packageDirectory; }

static bool isFile(const std::string& path) {
    struct stat about;
    return stat(path.c_str(), &about) == 0 && S_ISREG(about.st_mode);
}

std::string Files::fullPath(const std::string& name, Order order) {
    if (name.empty()) return {};
    if (name[0] == '/') return isFile(name) ? name : std::string();
    // A directory that isn't set gives an empty path, which `isFile` rejects. Without this, the
    // name would be looked up in the working directory.
    const std::string stored = storageDirectory.empty() ? "" : storageDirectory + name;
    const std::string packed = packageDirectory.empty() ? "" : packageDirectory + "assets/" + name;
    if (order == Order::PackageOnly) return isFile(packed) ? packed : std::string();
    const std::string& first = order == Order::StorageFirst ? stored : packed;
    const std::string& second = order == Order::StorageFirst ? packed : stored;
    return isFile(first) ? first : isFile(second) ? second : std::string();
}

bool Files::inPackage(const std::string& name) {
    return !packageDirectory.empty() && isFile(packageDirectory + "assets/" + name);
}

std::optional<std::string> Files::read(const std::string& name, Order order) { return readAt(fullPath(name, order)); }

std::optional<std::string> Files::readAt(const std::string& path, size_t most) {
    std::FILE* file = path.empty() ? nullptr : std::fopen(path.c_str(), "rb");
    if (!file) return std::nullopt;
    std::setvbuf(file, nullptr, _IONBF, 0);  // no buffer, because the file is read in one call
    std::string bytes;
    struct stat about;
    if (fstat(fileno(file), &about) == 0) bytes.resize(std::min(size_t(about.st_size), most));
    // Cuts the string to the bytes that really arrived, in case the file is shorter than its
    // reported size.
    bytes.resize(std::fread(bytes.data(), 1, bytes.size(), file));
    std::fclose(file);
    return bytes;
}

bool Files::write(const std::string& path, std::string_view bytes) {
    const std::string beside = path + ".part";
    std::FILE* file = std::fopen(beside.c_str(), "wb");
    if (!file) return false;
    const bool whole = std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size();
    // `fclose` writes out what is still buffered, so a full disk may show only here. It stands
    // first in the condition so that the file is closed even after a failed `fwrite`.
    if (std::fclose(file) == 0 && whole && std::rename(beside.c_str(), path.c_str()) == 0) return true;
    unlink(beside.c_str());
    return false;
}

bool Files::staysInFolder(const std::string& name) {
    // The slash put in front lets one search for "/." find a dot at the start of the name as well
    // as after a folder: "../x" becomes "/../x".
    return !name.empty() && name[0] != '/' && ("/" + name).find("/.") == std::string::npos &&
           std::ranges::none_of(name, [](unsigned char letter) { return letter < ' ' || letter == 127; });
}
bool Files::removeStored(const std::string& name) {
    return !storageDirectory.empty() && staysInFolder(name) && unlink((storageDirectory + name).c_str()) == 0;
}

// Expands the first pair of braces and leaves later ones to the recursion, so "a{1-2}{x,y}" gives
// a1x, a1y, a2x and a2y. A name without a complete pair comes back as the only result.
std::vector<std::string> Files::expanded(const std::string& name) {
    const size_t open = name.find('{'), close = name.find('}', open);
    if (open == std::string::npos || close == std::string::npos) return {name};
    const std::string before = name.substr(0, open), inside = name.substr(open + 1, close - open - 1);
    const std::vector<std::string> rests = expanded(name.substr(close + 1));
    std::vector<std::string> choices, all;
    // The `<=` keeps an empty choice at the end: "{x,}" gives "x" and "".
    for (size_t from = 0; from <= inside.size();) {
        const size_t comma = std::min(inside.find(',', from), inside.size());
        const std::string choice = inside.substr(from, comma - from);
        const size_t dash = choice.find('-');
        // A choice such as "a-c" has characters other than digits and dashes, so it is kept as
        // text and not counted through.
        if (dash == std::string::npos || choice.find_first_not_of("0123456789-") != std::string::npos) {
            choices.push_back(choice);
        } else {
            for (int i = std::stoi(choice), last = std::stoi(choice.substr(dash + 1)); i <= last; ++i) {
                char number[32];
                // A leading zero sets the width to the number of digits before the dash: 08-10
                // gives 08, 09 and 10, but 8-10 gives 8, 9 and 10.
                std::snprintf(number, sizeof number, "%0*d", choice[0] == '0' ? int(dash) : 1, i);
                choices.push_back(number);
            }
        }
        from = comma + 1;
    }
    for (const std::string& choice : choices)
        for (const std::string& rest : rests) all.push_back(before + choice + rest);
    return all;
}
