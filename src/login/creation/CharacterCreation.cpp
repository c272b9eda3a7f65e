#include "login/creation/CharacterCreation.h"

#include <utility>

#include "app/CCGameSysTools.h"
#include "login/road/LoginRoad.h"
#include "net/messages/character.h"
#include "state/login.h"
#include "ui/CCProgress.h"
#include "ui/Naming.h"
#include "web/CCGameHttp.h"

using namespace Protocol;

void CharacterCreation::menuRandomCallBack() {
    request(Packet_C2S_RandName{}, {S_2_C_RAND_NAME}, suggestion(m_name, G::randName.name), Quietly);
}

void CharacterCreation::enterGameCallBack() {
    if (refusesNewName(*this, m_name)) return;
    const std::string name = m_name->getText();
    setWaiting(true);
    request(
        Packet_C2S_AccountCreateName{name}, {S_2_C_ACCOUNT_CREATENAME}, [this, name] { waitInfo(name); }, Quietly);
}
// Opens or closes the wait indicator. While it is open, `m_next` is disabled.
void CharacterCreation::setWaiting(bool isWaiting) {
    isWaiting ? CCProgress::openProgress() : CCProgress::closeProgress();
    if (!m_next) return;
    m_next->setEnabled(!isWaiting);
    if (isWaiting) when([] { return !CCProgress::isOpen(); }, [this] { m_next->setEnabled(true); }, Quietly);
}

// `name` is the name that was requested. The text field may show another one by now.
void CharacterCreation::waitInfo(const std::string& name) {
    const uint8_t result = G::createNameResult.result;
    if (result == 1) return named(name);
    setWaiting(false);
    if (result == 2) toast(game_str("createAccount.notice.name"), Red, {400, 220});
}
void CharacterCreation::create(const std::string& name) {
    const bool wasMade = std::exchange(m_isMade, true);
    request(
        Packet_C2S_AccountCreate{name, m_choice}, {S_2_C_ACCOUNT_CREATE}, [=, this] { waitCreateCharacter(wasMade); },
        Quietly);
}
// `wasMade` is true if an earlier attempt may have created the character. If the server refuses this one, the earlier
// attempt has probably succeeded, and only an answer was lost.
void CharacterCreation::waitCreateCharacter(bool wasMade) {
    m_isMade = wasMade || G::createResult.result == 1;
    if (!m_isMade) return setWaiting(false);
    request(Packet_C2S_LoadCharInfo{}, {S_2_C_CHAR_LOAD_END}, &CharacterCreation::waitCharInfoRes, Quietly);
}

void CharacterCreation::waitCharInfoRes() {
    LoginRoad::keepAccount();
    enterCity();
}
void CharacterCreation::enterCity() { scheduleOnce(&CharacterCreation::waitCharInfoResExt, 0.5f); }
void CharacterCreation::waitCharInfoResExt(float) {
    CCGameHttp::sharedGameHttp()->sendCreatRoleInfo(
        G::accinfo.roleName.str(), GameUserData::s_vornId, GameUserData::s_serverInfo[GameServerInfo::Id],
        CCGameSysTools::getInfo("getLocalIPStr"), CCGameSysTools::getInfo("getDeveiceId"), G::current_chanel_flag);
    CCProgress::closeProgress();
    LoginRoad::showCity();
}
