// Which recorded battle is fetched next, and who keeps it. The two belong together, so nothing else sets them.
#pragma once
#include <cstdint>
#include <string>

#include "app/CCDataUitls.h"
#include "app/GlobelValue.h"
#include "net/MyThread.h"
#include "state/battles.h"

// Without a host it is the player's own server.
inline void chooseReport(const std::string& id, const std::string& host = "") {
    G::reportId = id;
    MyThread::REPORT_SEA_IP = host;
}
inline void chooseReport(uint64_t id, const std::string& host = "") {
    chooseReport(CCDataUitls::convertReportIdToStr(id), host);
}
