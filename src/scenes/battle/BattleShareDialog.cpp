/*
 * Gathers the facts of a battle and the player's text into named fields and posts them over HTTP.
 * A tap on the share button builds summary(), which embeds the attacker's generals as JSON from
 * formation(). The dialog then waits until CCGameHttp reports an answer or is no longer busy, and
 * answered() either closes it or leaves it open for another try.
 */
#include "scenes/battle/BattleShareDialog.h"

#include <cstdlib>

#include "config/lookups/entries.h"
#include "config/lookups/worldMap.h"
#include "engine/Json.h"
#include "net/BattleRecords.h"
#include "net/messages/character.h"
#include "net/MyThread.h"
#include "scenes/battle/BattleUILayer.h"
#include "state/fightForce.h"
#include "state/profile.h"
#include "ui/TextFieldTTFDefaultTest.h"
#include "web/CCGameHttp.h"

// Passes an empty record instead of a null pointer, because summary() and formation() dereference
// it without a check.
static const Opens<BattleShareDialog> NAMELESS{
    [] { addToScene(make<BattleShareDialog>(std::make_shared<PersonalBattleData>(), nullptr)); }};

BattleShareDialog::BattleShareDialog(std::shared_ptr<const PersonalBattleData> battle, Callback<> sent)
    : m_battleData(std::move(battle)), m_sent(std::move(sent)) {
    CCSprite* panel = addSprite(this, "UI/a/share_bg.png", {400, 215});
    addSprite(panel, "UI/a/share_11.png", {90, 263});
    addMultiLineLabel(panel, game_str("battle.label.jiebao"), {288, 0}, {285, 250}, White, AlignCentre, 18);
    CCSprite* paper = addSprite(panel, "UI/a/share_111.jpg", {234, 135});
    m_message = addTextField(
        paper, {.at = {10, 100}, .touchArea = {20, 10, 250, 30}, .anchor = TopLeft, .size = 18, .most = 30});
    m_message->getField()->setColor({250, 170, 40});

    CCMenu* menu = add(this, make<MyMenuNotPass>());
    m_shareItem = addTextBtn(menu, {0, "c47", "battle.menuitem.share", {340, 70}, White, 16},
                             {this, &BattleShareDialog::menuShareCallback});
    addTextBtn(menu, {0, "c47", "battle.menuitem.back", {460, 70}, White, 16}, {this, &Dialog::menuCloseCallback});
}

void BattleShareDialog::menuShareCallback() {
    // If the request can't be started, nothing changes: `sent` isn't called and the button stays
    // enabled.
    if (!CCGameHttp::sharedGameHttp()->getbattleShare(summary())) return;
    m_sent();
    // Prevents a second post while the first is under way. answered() enables the button again.
    m_shareItem->setEnabled(false);
    // The second condition ends the wait for a request that stopped without an answer. With the
    // first alone, the dialog would wait forever.
    when([] { return CCGameHttp::getbattleShareEnd || !CCGameHttp::isBusy(); }, &BattleShareDialog::answered, Quietly);
}
void BattleShareDialog::answered() {
    m_shareItem->setEnabled(true);
    // A failed post keeps the dialog and the typed text, so the player can tap again.
    if (!CCGameHttp::getbattleShareEnd) return toast(game_str("newlogin.linkerror"), Red);
    toast(game_str("report.over"), Leaf);
    removeFromParent();
}

// The table may contain a grade twice. The last entry is valid.
static std::string nameOfGrade(int grade) {
    // Stays empty if the table doesn't have the grade, and the field is then posted without a
    // value.
    std::string name;
    for (const CCXMLData& type : CCDataTools::getTypes("BattleRank"))
        if (type.number("ident") == grade) name = type.text("name");
    return name;
}

std::map<std::string, std::string> BattleShareDialog::summary() const {
    const PersonalBattleData& battle = *m_battleData;
    const std::string opponent = BattleUILayer::nameOfDefender(battle), player = G::accinfo.roleName.str(),
                      country = to_str(G::charInfo.country);
    // The subject joins country, player and opponent without separators, and the country's number
    // goes out under two keys. The cast for "npcid" makes the number signed, so 4294967295 would
    // be sent as -1.
    return {{"subject", CCDataTools::getCountryType(G::charInfo.country) + player + opponent},
            {"name", opponent},
            {"serverid", MyThread::SERVER_ID},
            {"formation", to_str(battle.attacker.flag)},
            {"level", to_str(G::mainLevel())},
            {"country", country},
            {"countryid", country},
            {"playformation", formation()},
            {"sword", to_str(CCDataTools::resetFormationPower())},
            {"attack", to_str(battle.hasRounds)},
            {"swordscore", nameOfGrade(battle.backNum)},
            {"attackhh", to_str(battle.rounds.size())},
            {"warid", battle.reportId},
            {"warurl", "http://" + MyThread::REPORT_IP + "/?bid=" + battle.reportId},
            {"npcid", to_str(int32_t(battle.secondId))},
            {"message", m_message->getText()}};
}

std::string BattleShareDialog::formation() const {
    // "generalInfo" comes into being with the first general. If the attacker has none, the key is
    // missing rather than an empty list.
    Json::Value all;
    for (const GeneralInfo& general : m_battleData->attacker.generals) {
        const int id = int(general.generalId & 0xffff);
        const CCXMLData configured = CCDataTools::getGeneralInfo(id);
        const int skill = configured.number("skillId");
        // A reference to the new element inside the array, so the assignments below fill it in
        // place.
        Json::Value& entry = all["generalInfo"].append({});
        entry["generalId"] = id;
        entry["lvl"] = general.level;
        // Follows the same rule as the general's card in a battle: the skill in the table comes
        // first, then the high half of the id.
        entry["skill"] = skill ? skill : int(general.generalId >> 16);
        entry["skillLvl"] = int16_t(general.skillLevel);
        entry["pos"] = general.pos;
        entry["maxSoldierNum"] = general.maxSoldiers;
        entry["iconPath"] = configured.text("icon");
    }
    all["headImgId"] = int16_t(G::s_sendMasterImg.id);
    all["headImgType"] = int16_t(G::s_sendMasterImg.kind);
    all["serverName"] = MyThread::SERVER_NAME;
    all["username"] = G::accinfo.roleName.str();
    all["reporturl"] = "http://" + m_battleData->reportHost;
    return writeJson(all) + "\n";
}
