#include "support/PlayerTest.h"

#include "app/Sheets.h"
#include "engine/Clock.h"
#include "engine/Screen.h"
#include "hud/CCGamePublicWidget.h"
#include "net/CCCmdManager.h"
#include "net/messages/generals.h"
#include "net/Until.h"
#include "state/GlobelValue.h"
#include "support/Hurry.h"
#include "ui/Openable.h"

static void forgetPlayer() {
    Until::reached(EachLogin);
    Until::reached(AnotherRole);
}

ServerTest::ServerTest(CCSize screen) : stage(screen) {
    forgetPlayer();
    // Marks these guides as seen. Otherwise they could open and cover the screen.
    stage.device.answers["getValuePreferences(guideIding)"] = 999;
    stage.device.answers["getValuePreferences(WorldCityFirstPlay)"] = 1;
    for (int guide = 0; guide < 100; ++guide)
        stage.device.answers["getValuePreferences(" + std::to_string(guide) + ")"] = 999;
}
ServerTest::~ServerTest() {
    Hurry::end();
    forgetPlayer();
}
void ServerTest::arrives(const std::string& script) {
    stage.server(script);
    while (stage.isAnyOnItsWay()) stage.frame();
    stage.frame();
}

PlayerTest::PlayerTest(const std::string& name, CCSize screen) : ServerTest(screen) {
    // Pretend that the Pelto platform has delivered the player's messages to his friends.
    stage.device.answers["getIsSendPeltoMsgSuc"] = "true";
    if (name != "newcomer") {
        logIn(name);
        return;
    }
    stage.server(
        "enter('newcomer') asks(C_2_S_LOAD_CHAR_INFO) "
        "asks(C_2_S_ALLGENERAL_INFO)");
    stage.frame();
    stage.moveServer(Distance);
}
void PlayerTest::logIn(const std::string& name) {
    addLastingSheets();
    CCCmdManager::forgetWaiting();
    forgetPlayer();
    stage.moveServer(0);
    arrives("enter('" + name + "') asks(C_2_S_LOAD_CHAR_INFO)");
    CCGamePublicWidget::load();
    // An answer may cause the next request. Continue until the game sends nothing more.
    for (size_t before = 0; before != stage.sent.size(); stage.frame()) before = stage.sent.size();
    stage.frame();
    // Pretend that this message hasn't arrived. Otherwise a box could ask the player to join the war for the world.
    GlobelValue::s2c_msg[S_2_C_WORLD_CITY_START] = false;
    stage.moveServer(Distance);
}
void PlayerTest::sleepOffline() {
    stage.server("disconnected(player.link)");
    Clock::advance(24 * 3600);
    stage.run(1);
    Until::reached(EachLogin);
    arrives(
        "player = { link = 1, login = player.login } enter(player.login) "
        "asks(C_2_S_LOAD_CHAR_INFO)");
}

void PlayerTest::dontAskAgain(CostNotice price) { GlobelValue::isHasCostNotice[price] = true; }
void PlayerTest::addGeneral(uint32_t id) {
    Protocol::SGeneralInfo& general = GlobelValue::generalMap[id] = {};
    general.generalId = id;
    general.level = uint16_t(40 + id);
    general.leader = general.strength = general.intellect = 100;
    GlobelValue::generalList.push_back(&general);
}
void PlayerTest::open(const std::string& dialog, const std::string& before, std::source_location line) {
    if (!before.empty()) arrives(before);
    if (!Openable::open(dialog)) ADD_FAILURE_AT(line.file_name(), int(line.line())) << "cannot open " << dialog;
    stage.settle();
}
void PlayerTest::closeScreens() {
    CCDirector::shared().replaceScene(make<CCScene>());
    stage.frame();
}
void PlayerTest::tap(const char* name, std::source_location line) {
    const Screen::Item item = Stage::find(name);
    if (item.node) return Hurry::tap(stage, item.middle, name);
    Hurry::giveUp();
    ADD_FAILURE_AT(line.file_name(), int(line.line())) << "nothing shows \"" << name << '"' << Screen::summary();
}
void PlayerTest::tapAndWait(const char* name, float seconds) {
    tap(name);
    stage.run(seconds);
}
void PlayerTest::tap(CCPoint at) { Hurry::tap(stage, at); }
void PlayerTest::dragVia(CCPoint from, CCPoint via, CCPoint to) {
    stage.touchDown(from);
    stage.touchMove(via);
    stage.touchMove(to);
    stage.run(0.5f);
    stage.touchUp(to);
    stage.settle();
}
void PlayerTest::expect(std::initializer_list<const char*> shown, std::source_location line) {
    for (const char* name : shown)
        if (!stage.shows(name))
            ADD_FAILURE_AT(line.file_name(), int(line.line()))
                << "nothing shows \"" << name << '"' << Screen::summary();
}
