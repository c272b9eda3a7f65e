#include "support/tables.h"

#include <gtest/gtest.h>

#include "config/CCGameXmlConfig.h"
#include "config/Table.h"
#include "config/TableParser.h"

void setTable(XML_NAME name, const std::string& xml) {
    const char* fault = nullptr;
    std::unique_ptr<Table> table = parseTable(xml, fault);
    ASSERT_TRUE(table) << fault;
    CCGameXmlConfig::publish(name, std::move(table));
}
