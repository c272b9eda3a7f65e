// Updates the files of the small edition, which is installed without most pictures. Then connects to the chosen server.
#pragma once
#include "config/CCXMLData.h"
#include "engine/CCLayer.h"

class CCResourceCheck : public CCLayer {
public:
    CCResourceCheck();
    // True in the small edition after an update, and if a downloaded table is missing or damaged.
    static bool isNeeded();

private:
    void checkTimer(float);
    void resCheck(bool succeeded, int32_t code);
    void waitConnectRes(bool succeeded, int32_t code);

    struct File {
        std::string name, remotePrefix;
    };
    std::vector<File> m_files;
    size_t m_next = 0;
};
