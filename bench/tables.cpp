// Measures how fast tables are read, and how fast a row is found in a table.
#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "app/Settings.h"
#include "Bench.h"
#include "config/CCXMLData.h"
#include "config/Table.h"
#include "config/TableParser.h"
#include "engine/Files.h"

namespace {

using Tables = std::vector<std::unique_ptr<Table>>;

void readAll(const std::string& folder, Tables& tables, int workers) {
    std::atomic<size_t> next = 0;
    std::vector<std::thread> threads;
    for (int i = 0; i < workers; ++i)
        threads.emplace_back([&] {
            for (size_t file; (file = next++) < tables.size();) {
                const char* fault = "is missing";
                auto bytes = Files::read(folder + "/" + std::to_string(file) + ".xml");
                if (bytes) tables[file] = openTable(std::move(*bytes), fault);
                if (tables[file]) continue;
                std::fprintf(stderr, "table %zu %s\n", file, fault);
                std::exit(1);
            }
        });
    for (std::thread& thread : threads) thread.join();
}

double lookUp(int rows) {
    std::string xml = "<Table>";
    for (int row = 0; row < rows; ++row) xml += "<Row ident='" + std::to_string(row) + "' name='a'/>";
    const char* fault = nullptr;
    const auto table = parseTable(xml + "</Table>", fault);
    const CCXMLData root(table.get(), 0);
    constexpr int times = 100000;
    int found = root.child("Row", "ident", 0).number("ident");
    const double begin = seconds();
    for (int i = 0; i < times; ++i) found += bool(root.child("Row", "ident", i * 7 % rows));
    return found == times ? (seconds() - begin) / times * 1e9 : 0;
}

const Bench tables{"tables", "FOLDER THREADS", [](const Arguments& given) {
                       if (given.size() < 2) std::exit(2);
                       const std::string folder = std::filesystem::absolute(given[0]),
                                         settings = folder + "/settings.ini";
                       Files::write(settings, "cipher_key = 0123456789abcdef0123456789abcdef\n");
                       Settings::load(settings);
                       Tables all(500);
                       const double begin = seconds();
                       readAll(folder, all, std::atoi(given[1].c_str()));
                       report("tables." + given[1] + ".project", (seconds() - begin) * 1e3, "ms");
                       for (const int rows : {50, 5000})
                           report("tables.lookup." + std::to_string(rows) + ".project", lookUp(rows), "ns");
                   }};

}  // namespace
