#include "engine/Files.h"

#include <sys/stat.h>
#include <unistd.h>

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
    const std::string stored = storageDirectory.empty() ? "" : storageDirectory + name;
    const std::string packed = packageDirectory.empty() ? "" : packageDirectory + "assets/" + name;
    const std::string& first = order == Order::StorageFirst ? stored : packed;
    const std::string& second = order == Order::StorageFirst ? packed : stored;
    return isFile(first) ? first : isFile(second) ? second : std::string();
}

bool Files::inPackage(const std::string& name) {
    return !packageDirectory.empty() && isFile(packageDirectory + "assets/" + name);
}

std::optional<std::string> Files::read(const std::string& name, Order order) {
    const std::string path = fullPath(name, order);
    std::FILE* file = path.empty() ? nullptr : std::fopen(path.c_str(), "rb");
    if (!file) return std::nullopt;
    std::setvbuf(file, nullptr, _IONBF, 0);  // it is read at once
    std::string bytes;
    struct stat about;
    if (fstat(fileno(file), &about) == 0) bytes.resize(size_t(about.st_size));
    bytes.resize(std::fread(bytes.data(), 1, bytes.size(), file));
    std::fclose(file);
    return bytes;
}

bool Files::write(const std::string& path, std::string_view bytes) {
    const std::string beside = path + ".part";
    std::FILE* file = std::fopen(beside.c_str(), "wb");
    if (!file) return false;
    const bool whole = std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size();
    if (std::fclose(file) == 0 && whole && std::rename(beside.c_str(), path.c_str()) == 0) return true;
    unlink(beside.c_str());
    return false;
}
