// Files by relative names with "/". The storage directory comes first, then the application package.
#pragma once
#include <optional>
#include <string>
#include <vector>

namespace Files {
void setStorage(std::string directory);  // ends in a separator
const std::string& storage();
void setPackage(std::string directory);  // what the application was delivered with
const std::string& package();

enum class Order { StorageFirst, PackageFirst, PackageOnly };
// The whole file, or nothing where it is missing. An absolute name is taken as it is.
std::optional<std::string> read(const std::string& name, Order order = Order::StorageFirst);
// At most so many bytes from the start of the file at a full path. Any thread may ask.
std::optional<std::string> readAt(const std::string& path, size_t most = std::string::npos);
// The path of the file that `read` would take, or an empty text.
std::string fullPath(const std::string& name, Order order = Order::StorageFirst);
bool inPackage(const std::string& name);
// "a{1-3}.png" stands for three names, "{01-12}" counts with two digits, "{x,y}" names them.
std::vector<std::string> expanded(const std::string& name);
// Writes the file beside its place and then moves it there: a half-written one is never taken for a whole one.
bool write(const std::string& path, std::string_view bytes);
// Names come from the servers as well. Nothing that the game fetches begins with a dot or has control characters.
bool staysInFolder(const std::string& name);
// For a damaged file: the package's takes its place. False where the storage directory has none.
bool removeStored(const std::string& name);
}  // namespace Files
