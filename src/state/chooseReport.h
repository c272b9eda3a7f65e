// Chooses the recorded battle that the game downloads next. Sets its id and its host together. Otherwise the game could
// look for the battle on the host of the previous one.
#pragma once
#include <cstdint>
#include <string>

#include "net/MyThread.h"
#include "state/battles.h"
#include "state/CCDataUitls.h"
#include "state/GlobelValue.h"

// `host` is the server that stores the recorded battle. An empty text stands for the player's own server.
inline void chooseReport(const std::string& id, const std::string& host = "") {
    G::reportId = id;
    MyThread::REPORT_SEA_IP = host;
}
inline void chooseReport(uint64_t id, const std::string& host = "") {
    chooseReport(CCDataUitls::convertReportIdToStr(id), host);
}
