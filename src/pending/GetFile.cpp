/*
 * Reports every file as absent, without looking for it.
 */
#include "web/GetFile.h"

bool GetFile::FileExist(const std::string&, const std::string&, bool) { return false; }
