/*
 * Passes the question about updates to the shared web client. The single manager is created on
 * first use, and again if needed after a release.
 */
#include "login/road/CCGameVersionManager.h"

CCGameVersionManager* CCGameVersionManager::sharedVersionManager() {
    if (!s_versionManager) s_versionManager = new CCGameVersionManager;
    return s_versionManager;
}
void CCGameVersionManager::releaseVersionManager() {
    if (s_versionManager) std::exchange(s_versionManager, nullptr)->release();
}

void CCGameVersionManager::checkGameVersion(CCGameHttp::UpdateCallback answer) {
    CCGameHttp::sharedGameHttp()->getGameUpdateInfo(std::move(answer));
}
