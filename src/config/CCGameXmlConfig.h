// Keeps all parsed tables until the game ends. Any thread may read them. To look something up, use CCDataTools.
#pragma once
#include <atomic>
#include <memory>

#include "config/CCXMLData.h"
#include "config/XML_NAME.h"

class CCGameXmlConfig {
public:
    // Loads the tables that the game needs from the start. `loadSteps` is the progress in percent. This function raises
    // it to 88, and the loading thread then raises it to 100.
    static void LoadGameXmlConfig();
    static inline std::atomic<int> loadSteps = 0;
    static inline std::atomic<bool> s_isDownloadFailed = false;  // true if the table of items couldn't be loaded

    // Returns a table that has been read before, otherwise an empty handle.
    static CCXMLData getRootData(XML_NAME table);
    // Reads the table if necessary. If that fails, the next call tries again.
    static CCXMLData readRootData(XML_NAME table);
    // Adds a table. If it replaces an earlier one, handles of the earlier one stay valid.
    static void publish(XML_NAME name, std::unique_ptr<Table> table);
};
