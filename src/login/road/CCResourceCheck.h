// Updates the files of the small edition, which is installed without most pictures. Then connects to the chosen server.
#pragma once
#include <map>
#include <string>

#include "engine/Callback.h"
#include "engine/CCLayer.h"

class CCResourceCheck : public CCLayer {
public:
    // Calls `then` after the check. Without it, connects to the server and opens the loading scene.
    explicit CCResourceCheck(Callback<> then = {});
    // True in the small edition if this layer must check files, because they may be outdated, missing or damaged.
    static bool deleteDamagedAndFindOutdated();

private:
    void checkTimer(float);
    void resCheck();
    void waitConnectRes(bool succeeded, int32_t code);

    const Callback<> m_then;
    const std::map<std::string, std::string> m_files;  // the names, with the folders on the host
    std::map<std::string, std::string>::const_iterator m_next;
};
