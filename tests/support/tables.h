#pragma once
#include <string>

#include "config/XML_NAME.h"

// Replaces a table of the sample world until the end of the test:
//
//     setTable(XML_NAME::Material, R"(<Table><Material ident="4" name="Rope"/></Table>)");
void setTable(XML_NAME name, const std::string& xml);
