// Pictures on their own, sheets of many, and bitmap fonts.
#pragma once
#include "ArtList.h"
#include "Package.h"

void addPicture(Package& package, const std::string& name, const Art& art);
// A property list with its texture beside it.
void addSheet(Package& package, const std::string& plist, std::vector<Art> frames);
void addFont(Package& package, const std::string& descriptor, const Art& art);
