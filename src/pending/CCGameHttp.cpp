/*
 * Hands out one shared client, created on the first call, which sends nothing and reports failure.
 */
#include "web/CCGameHttp.h"

CCGameHttp* CCGameHttp::sharedGameHttp() {
    static CCGameHttp client;
    return &client;
}
bool CCGameHttp::sendEquipInfo(const std::string&, const std::string&, const std::string&) { return false; }
