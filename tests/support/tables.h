// Tables that a test writes itself.
#pragma once
#include <string>

#include "config/XML_NAME.h"

// From here on the game reads this in place of the sample world's table, in all tests of the program.
void setTable(XML_NAME name, const std::string& xml);
