// Tables that a test writes itself.
#pragma once
#include <string>

#include "config/XML_NAME.h"

// The game reads this in place of the sample world's table until the test is over.
void setTable(XML_NAME name, const std::string& xml);
