// The store of parsed tables. A table is published whole, never changes after and stays for the run, so any thread may
// read. Screens go through CCDataTools.
#pragma once
#include <atomic>
#include <memory>

#include "config/CCXMLData.h"
#include "config/XML_NAME.h"

class CCGameXmlConfig {
public:
    // Loads all that the game needs from the start, on the loading thread. `loadSteps` tells how far it is, up to 88.
    static void LoadGameXmlConfig();
    static inline std::atomic<int> loadSteps = 0;
    static inline std::atomic<bool> s_isDownloadFailed = false;  // the game cannot run without its tables

    // What is there already: an empty handle for a table that nobody has read yet.
    static CCXMLData getRootData(XML_NAME table);
    // Reads the table where it is not there yet. One that cannot be read is tried again at the next call.
    static CCXMLData readRootData(XML_NAME table);
    // Takes the place of an earlier one, whose handles stay good.
    static void publish(XML_NAME name, std::unique_ptr<Table> table);
};
