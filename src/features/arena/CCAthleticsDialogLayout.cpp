// The part of CCAthleticsDialog that creates its labels and buttons.
#include "config/lookups/entries.h"
#include "config/lookups/skills.h"
#include "engine/CCLabelBMFont.h"
#include "features/arena/CCAthleticsDialog.h"
#include "ui/CountryFlag.h"

void CCAthleticsDialog::loadRes() {
    addSprite(this, "UI/a/a667.png", {400, 240});
    CCSprite* title = addSpriteFrame(this, "d691.png", {400, 460});
    addSpriteFrame(title, "d935.png", middle(title));
    m_menu = add(this, make<MyMenuNotPass>(), {}, 50);
    addTextBtn(m_menu, {Close, "c65", "athletics.res.text11", {760, 455}, White});

    addOwnRank();
    addDefence();
    addCounters();
    addHistoryTab();
    addBottomBar();
    m_challengerLayer = add(this, make<CCNode>());
}

void CCAthleticsDialog::addOwnRank() {
    CCSprite* plate = addSprite(this, "UI/a/a648.png", {15, 425}, TopLeft);
    addLabel(plate, game_str("athletics.res.text1"), {-50, 125}, Gold, AlignRight, 18);
    m_rankLabel = add(plate, make<CCLabelAtlas>("0", "UI/atlas_d873.png", 22, 26, '0'), {100, 125});
    m_rankLabel->setAnchorPoint(LeftMiddle);
    m_pointsLabel = addValue(plate, "athletics.res.text2", {-52, 95}, 255);
    m_accumulateLabel = addValue(plate, "athletics.res.text3", {-52, 70}, 255);

    addTextBtn(m_menu, {Ranking, "c208", "athletics.res.text6", {175, 310}, Gold});
    m_rewardButton = addTextBtn(m_menu, {Rewards, "c208", "athletics.res.text5", {75, 310}, Gold});
    m_claimButton = addTextBtn(m_menu, {Claim, "c208", "athletics.res.text22", {75, 310}, Gold});
    addAnimation(m_claimButton, "Image/Anim/QT125.plist", "QT125_00", 11, {52, 22});
    show(m_claimButton, false);
}

void CCAthleticsDialog::addDefence() {
    m_defenceFrame = addSprite(this, "UI/a/a649.png", {15, 275}, TopLeft);
    CCSprite* plate = addSprite(this, "UI/a/a650.png", {115, 255}, TopLeft);
    const auto [width, height] = plate->getContentSize();
    addLabel(plate, game_str("athletics.res.text7"), {width / 2, height - 20});
    m_powerLabel = addValue(plate, "athletics.res.text8", {-80, height - 50}, 225);

    addTextBtn(m_menu, {Defence, "c232", "athletics.res.text9", {60, 135}, White});
    addTextBtn(m_menu, {Rules, "c62", "athletics.res.text10", {165, 135}, White});

    addLabel(plate, game_str("athletics.res.text16"), {407, 287}, Sand);
    m_rewardTimeLabel = addLabel(plate, "", {407, 267});
}
void CCAthleticsDialog::setFightGeneralId(int generalId, int power) {
    m_defenceGeneralId = generalId;
    m_powerLabel->setString(to_str(power));
    discard(m_defencePortrait);
    if (const CCXMLData general = CCDataTools::getGeneralInfo(generalId))
        m_defencePortrait = addPicture(m_defenceFrame, "Image/" + general.text("icon"));
}

void CCAthleticsDialog::addCounters() {
    CCSprite* plate = addSprite(this, "UI/a/a647.png", {265, 165}, TopLeft);
    addLabel(plate, game_str("athletics.res.text18"), {0, 43}, Sand, AlignRight);
    addLabel(plate, game_str("athletics.res.text19"), {0, 18}, Sand, AlignRight);
    m_remainTimesLabel = addLabel(plate, "", {213, 43}, Lime);
    m_coolDownLabel = addLabel(plate, "", {213, 18}, Red);

    m_clearCoolDownButton = addTextBtn(m_menu, {ClearCoolDown, "c295", "", {570, 134}});
    show(m_clearCoolDownButton, false);
    m_changeButton = addTextBtn(m_menu, {Change, {"c68", 3}, "athletics.res.text21", {710, 134}, White});
    m_changeButton->setEnabled(false);
}

void CCAthleticsDialog::addHistoryTab() {
    m_historyTab = addSpriteFrame(this, "d933.png", {-3, 470}, TopLeft);
    m_historyMark = addSpriteFrame(m_historyTab, "d934.png", {33, 54}, TopLeft);
    m_historyButton = addTextBtn(m_menu, {History, "c09", "", {18, 443}});
    showHistoryExpandBtn(true, false);
}
void CCAthleticsDialog::showHistoryExpandBtn(bool shown, bool marked) {
    m_historyTab->setVisible(shown);
    m_historyMark->setVisible(shown && marked);
    show(m_historyButton, shown);
}

void CCAthleticsDialog::addBottomBar() {
    static constexpr struct {
        Tag tag;
        const char *frames, *icon;
    } buttons[] = {{Formation, "c286", "d900.png"},
                   {Strengthen, "c287", "d901.png"},
                   {Save, "c290", "d904.png"},
                   {Shop, "c315", "d932.png"},
                   {Strategy, "c380", "d1075.png"}};
    float x = 145;
    for (const auto& [tag, frames, icon] : buttons) {
        CCNode* button = addTextBtn(m_menu, {tag, frames, "", {x, 50}});
        addSpriteFrame(button, icon, {tag == Strategy ? middle(button).x : 54, 20}, BottomMiddle);
        x += 128;
    }
}

void CCAthleticsDialog::showThreeChallangers() {
    m_challengerLayer->removeAllChildren();
    m_challengers.clear();
    auto* menu = add(m_challengerLayer, make<MyMenuNotPass>(), {}, 50);
    for (int i = 0; i < int(s_info.players.size()); ++i) addChallenger(menu, i);
    if (!s_info.players.empty()) m_changeButton->setEnabled(true);
    // A reply may arrive after the opponents have changed, so find its opponent by name. An opponent with the same name
    // on another server also gets these details, but only until his own arrive.
    const auto told = [this] {
        const auto& details = G::s_loadAthleticsRankPlayerInfo;
        for (Challenger& one : m_challengers)
            if (one.player.name == details.player.name &&
                (one.player.serverId == details.player.serverId || !one.details))
                one.details = details;
    };
    for (const Challenger& one : m_challengers)
        Arena::request(this, Protocol::Packet_C2S_AthleticsLoadRankPlayerInfo{one.player},
                       S_2_C_ATHLETICS_LOAD_RANK_PLAYER_INFO, told);
}
void CCAthleticsDialog::addChallenger(CCMenu* menu, int index) {
    const Protocol::AthleticsPlayerInfo& player = s_info.players[size_t(index)];
    const float x = 178 * float(index);
    CCSprite* card = addSprite(m_challengerLayer, "UI/a/a646.png", {265 + x, 330}, TopLeft);
    CCSprite* frame = addSprite(m_challengerLayer, "UI/a/a645.png", {290 + x, 435}, TopLeft);
    m_challengers.push_back({player.player, frame});

    const bool isMaster = player.headKind >= 3 && player.headKind <= 5;
    const CCXMLData head =
        isMaster ? CCDataTools::getMasterHeadById(player.headId) : CCDataTools::getGeneralInfo(player.headId);
    addPicture(frame, "Image/" + head.text("icon"));
    if (const CountryFlag* country = CountryFlag::of(player.country)) {
        addSpriteFrame(frame, country->flag, {11, 105}, TopLeft);
        addLabel(frame, game_str(country->key), {middle(frame).x - 33, frame->getContentSize().height - 22}, Sand);
    }

    const float height = card->getContentSize().height;
    addLabel(card, player.player.name.str(), {83, height - 25}, White, 18);
    addValue(card, "athletics.res.text13", {-90, height - 50}, 235, to_str(player.rank), {255, 166, 0});
    addValue(card, "athletics.res.text14", {-90, height - 75}, 235, to_str(player.statB));
    addValue(card, "athletics.res.text15", {-90, height - 100}, 235, to_str(player.statA));
    addTextBtn(menu, {Challenge1 + index, "c208", "athletics.res.text17", {345 + x, 197}, Gold});
}

// Shows the bonus to the defending general's power, beside the finger.
void CCAthleticsDialog::showPowerBonus(CCPoint at) {
    m_tips = add(this, make<CCNode>(), at + CCPoint{80, 0}, 58);
    CCSprite* bar = addSpriteFrame(m_tips, "d679.png", {}, LeftMiddle);
    auto* text = add(m_tips, make<CCLabel>(game_str("athletics.res.text23", s_info.powerBonus)), {10, 0});
    text->setAnchorPoint(LeftMiddle);
    bar->setScaleX((text->getContentSize().width + 20) / bar->getContentSize().width);
}
