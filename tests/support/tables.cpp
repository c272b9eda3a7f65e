/*
 * Publishes a table parsed from a test's XML and notes its name in `replaced`. The first call also
 * registers a listener, which publishes the noted tables from their files again when a test ends.
 */
#include "support/tables.h"

#include <gtest/gtest.h>

#include <set>

#include "config/CCGameXmlConfig.h"
#include "config/Table.h"
#include "config/TableParser.h"
#include "engine/Files.h"

static std::set<XML_NAME> replaced;

namespace {
struct Restore : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        // Comes first, because the test may have switched to another package.
        Files::setPackage(PACKAGE_FOLDER);
        for (const XML_NAME name : std::exchange(replaced, {})) {
            const char* fault = nullptr;
            auto bytes = Files::read(getXmlFileName(name), Files::Order::PackageFirst);
            // If no file is found, an empty table takes its place.
            CCGameXmlConfig::publish(name, bytes ? openTable(std::move(*bytes), fault) : parseTable("<None/>", fault));
        }
    }
};
}  // namespace

void setTable(XML_NAME name, const std::string& xml) {
    [[maybe_unused]] static const bool restores =
        (testing::UnitTest::GetInstance()->listeners().Append(new Restore), true);
    const char* fault = nullptr;
    std::unique_ptr<Table> table = parseTable(xml, fault);
    ASSERT_TRUE(table) << fault;
    replaced.insert(name);
    CCGameXmlConfig::publish(name, std::move(table));
}
