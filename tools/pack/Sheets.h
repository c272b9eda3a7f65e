// Adds single pictures, sheets of many pictures, and bitmap fonts to the package.
#pragma once
#include "ArtList.h"
#include "Package.h"

void addPicture(Package& package, const std::string& name, const Art& art);
// Adds the property list of a sheet, and the texture that lies beside it.
void addSheet(Package& package, const std::string& plist, std::vector<Art> frames);
void addFont(Package& package, const std::string& descriptor, const Art& art);
