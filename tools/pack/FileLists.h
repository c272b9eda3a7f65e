// Writes the lists with which the small edition renews its files after an update: xmlfiles.xml names all tables, and
// resfiles.xml has the digests of all files. Both packages get the same lists.
#pragma once
#include "Names.h"

// `small` is the package that lacks some files of `whole`.
void writeFileLists(const fs::path& whole, const fs::path& small);
