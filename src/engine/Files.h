// Finds files by relative names like "UI/a124.png". By default, a downloaded file in the storage directory is preferred
// to one in the package, which was installed with the game.
#pragma once
#include <optional>
#include <string>
#include <vector>

namespace Files {
void setStorage(std::string directory);  // must end in "/"
const std::string& storage();
void setPackage(std::string directory);  // the folder that contains "assets/"; must end in "/"
const std::string& package();

enum class Order { StorageFirst, PackageFirst, PackageOnly };
// The whole file, or nothing if it is missing. An absolute path is used as it is.
std::optional<std::string> read(const std::string& name, Order order = Order::StorageFirst);
// Returns at most `most` bytes from the start of the file at this full path. Any thread may call it.
std::optional<std::string> readAt(const std::string& path, size_t most = std::string::npos);
// The path of the file that `read` would use, or "" if there is none.
std::string fullPath(const std::string& name, Order order = Order::StorageFirst);
bool inPackage(const std::string& name);
// Expands braces: "a{1-3}.png" gives a1.png, a2.png and a3.png, "{01-12}" counts with two digits, "{x,y}" gives x and
// y.
std::vector<std::string> expanded(const std::string& name);
// Writes a temporary file and then renames it. Otherwise a half-written file could be taken for a complete one.
bool write(const std::string& path, std::string_view bytes);
// False if the name could lead out of its folder, as "../x" does. Also false for an empty name, for hidden files and
// folders, and for control characters. Check the names that a server has sent.
bool staysInFolder(const std::string& name);
// Deletes a file from the storage directory, for example a damaged one. False if nothing was deleted.
bool removeStored(const std::string& name);
}  // namespace Files
