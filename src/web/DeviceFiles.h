// What the downloads need to know about the files on the device. All other code uses `GetFile`.
#pragma once
#include <string>

namespace DeviceFiles {
// In a file's name, "%20" stands for a blank. This function returns the name with which the file is stored.
std::string storedName(std::string name);

// Returns the digest that the file should have, or "" if it is unknown.
std::string expectedMd5(const std::string& name);
// True if these bytes have the expected digest, or if it is unknown.
bool isRight(const std::string& name, const std::string& bytes);
// False if a web page or half of the file has arrived. Unlike the other functions, any thread may call it, and it needs
// the expected digest.
bool isIntact(const std::string& name, const std::string& bytes, const std::string& md5);

// If the file belongs to a sprite sheet whose other file is missing or outdated, returns that one's name. Otherwise
// returns "".
std::string outdatedPartner(const std::string& name);
// Remembers, also for the next starts, whether the stored file is right.
void setChecked(const std::string& name, bool isRight);
}  // namespace DeviceFiles
