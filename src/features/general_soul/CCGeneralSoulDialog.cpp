/*
 * Builds the screen on which the player attacks six stars for the souls of four beasts, and runs
 * single and automatic attacks. `build` creates the widgets and asks for the server's data, and
 * `updataInfo` copies that data into them. An attack runs from `attack` through the server's
 * answer to `attacked`, after a shown win through the animation of `showWin`, and back to
 * `updataInfo`. That method hands the remaining count to `onComfirm`, which may start the next
 * attack, so the answers drive the automatic series. `G::preGeneralSoulInfo` holds the amounts
 * from before the attack, and `m_isAttacking` keeps them unchanged until the answer is handled.
 */
#include "features/general_soul/CCGeneralSoulDialog.h"

#include "app/DebugLog.h"
#include "config/lookups/generals.h"
#include "config/numberedKey.h"
#include "engine/CCAction.h"
#include "features/general_soul/CCAppendGeneralSoulDialog.h"
#include "features/general_soul/feteSoulNoticeDialog.h"
#include "net/messages/character.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "state/general_soul.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/CheckBox.h"
#include "ui/disableUntilAnswered.h"
#include "ui/FrameAnimation.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"

using namespace Protocol;

static const Opens<CCGeneralSoulDialog> NAMELESS;

// The index is the beast's number, as in `valueOf`. The word becomes part of the frame names, so
// beast 1 uses frames that start with `wh001_huang_`.
static constexpr const char* BeastColours[] = {"lv", "huang", "zi", "hong"};
static constexpr CCPoint StarNoticeAt{400, 185};
static constexpr uint32_t ProtectionGold = 10;

// Gives the x positions 220, 335, 450 and 565. `showWin` uses them too, so that a won soul flies
// to the column of its beast.
static float beastColumn(size_t beast) { return 220 + 115 * float(beast); }
// Level 6 is the lowest that may pray. This decides both whether the button is visible and whether
// the third automatic mode can be chosen.
static bool mayPray() { return G::charInfo.vipLevel > 5; }
static CCSprite* addShimmer(CCNode* parent, const std::string& prefix, CCPoint at) {
    auto* sprite = add(parent, make<CCSprite>(), at);
    sprite->runAction(loopFrames(prefix, 8, 1.1f));
    return sprite;
}

CCGeneralSoulDialog::CCGeneralSoulDialog() {
    buildWith(
        {"UI/wh.plist", "UI/a/a396.png", "UI/a/a397.png", "UI/a/a327.png"}, [this] { build(); },
        [this] { giveUp(100); });
}

void CCGeneralSoulDialog::addBeast(CCNode* parent, size_t beast, CCPoint at) {
    CCSprite* stand = addSpriteFrame(parent, "d771_" + to_str(beast + 1) + ".png", at);
    addShimmer(stand, "wh001_" + to_str(BeastColours[beast]) + "_", middle(stand) + CCPoint{0, 35});
}

void CCGeneralSoulDialog::build() {
    // The handle is a member, so the sheet stays in use until the dialog is destroyed and not just
    // until this method returns.
    m_sheet.emplace("UI/wh.plist");
    CCSprite* background = addSprite(this, "UI/a/a396.png", {400, 240});
    CCMenu* menu = add(this, make<MyMenuNotPass>());
    addButtons(background, menu);
    addLabel(background, game_str("politics.soulaber"), {60, 95});
    m_soulPointLabel = addNumber(background, {105, 85}, BottomLeft);
    keepText(m_soulPointLabel, [] { return to_str(G::charInfo.souls); });
    for (size_t beast = 0; beast < m_beastValueLabels.size(); ++beast) {
        const float x = beastColumn(beast);
        addBeast(background, beast, {x, 130});
        CCSprite* plate = addSprite(background, "UI/a/a222.png", {x, 96});
        m_beastValueLabels[beast] = addNumber(plate, middle(plate));
        addLabel(background, game_str(numberedKey("politics.bb%d", int(beast) + 1)), {x, 75});
    }
    addStars(menu);
    m_noticeLayer = add(this, make<CCNoticeLayer>());
    // This request comes last because `updataInfo` writes to the labels, stars and buttons without
    // checking that they exist.
    request(Packet_C2S_GeneralSoulInfo(), {S_2_C_GENERAL_SOUL_INFO}, &CCGeneralSoulDialog::updataInfo, Quietly);
}

void CCGeneralSoulDialog::addButtons(CCNode* background, CCMenu* menu) {
    m_closeButton =
        addTextBtn(menu, {Leave, {"c48_1.png", "c48_2.png", "c48_1.png"}, "politics.closebutton", {740, 30}, Cream});
    m_protectButton = addCheckBox(*this, menu, {Protect, "c206", "", {30, 30}});
    addLabel(background, game_str("politics.protectcost"), {200, 30}, Yellow);
    addTextBtn(menu, {Equip, "c235", "politics.generalsoul", {405, 30}, Cream});
    m_reportButton = addCheckBox(*this, menu, {Report, "c206", "", {500, 30}});
    addLabel(background, game_str("politics.warReport"), {590, 30});
    addTextBtn(menu, {Fete, "c47", "politics.fete", {715, 420}, Cream});
    m_autoAttackLabel = getTextBtnLabel(addTextBtn(menu, {Automatic, "c47", "politics.autoattack", {84, 140}, Cream}));
    CCMenuItemSprite* type = addTextBtn(menu, {AutomaticType, "c204", "politics.autoattacktype1", {84, 200}, White});
    addSpriteFrame(type->getLook(CCMenuItemSprite::Normal), "d379.png", {119, 23});
    m_autoTypeLabel = getTextBtnLabel(type);
    m_skipButton = addCheckBox(*this, menu, {Skip, "c206", "", {638, 90}});
    addLabel(background, game_str("politics.skipAnimal"), {700, 90});
}

void CCGeneralSoulDialog::addStars(CCMenu* menu) {
    // The index is the star's number. Its button gets the tag `FirstStar` plus this number, and
    // `OnClick` subtracts `FirstStar` again to find the star.
    constexpr CCPoint places[] = {{260, 250}, {97, 308}, {230, 385}, {395, 343}, {555, 345}, {697, 294}};
    for (size_t i = 0; i < m_starItems.size(); ++i) {
        CCMenuItem* star =
            addTextBtn(menu, {FirstStar + int(i), {"d770_3.png", "d770_2.png", "d770_1.png"}, "", places[i]});
        // Stars stay disabled, with their effect hidden, until `updataInfo` learns from the server
        // which of them are lit.
        star->setEnabled(false);
        m_starItems[i] = star;
        m_starEffects[i] = addShimmer(star, "wh003_", middle(star));
        m_starEffects[i]->setVisible(false);
        addLabel(star, game_str(numberedKey("politics.star%d", int(i))), middle(star), {255, 255, 154}, 18);
    }
    const auto addShortcut = [&](int tag, const char* key, float x) {
        CCMenuItemSprite* button =
            addTextBtn(menu, {tag, {"c235_1.png", "c235_2.png", "c235_1.png"}, key, {x, 260}, Cream});
        // The disabled look uses the same picture as the normal one, so only the lower opacity
        // shows that the button can't be pressed.
        button->getLook(CCMenuItemSprite::Disabled)->setOpacity(120);
        return button;
    };
    m_sacrificeButton = addShortcut(Sacrifice, "politics.sacrifice", 395);
    m_prayButton = addShortcut(Pray, "politics.pray", 555);
    m_prayButton->setVisible(mayPray());
}

void CCGeneralSoulDialog::updataInfo() {
    // Keep the old amounts until the attack is answered. `attacked` compares them with the new ones.
    if (m_isAttacking) return;
    // Copies the new data first and then reads from the copy. The amounts on the screen are
    // therefore the ones that `attacked` later compares with the answer to the next attack.
    const auto& info = G::preGeneralSoulInfo = G::generalSoulInfo;
    for (size_t beast = 0; beast < m_beastValueLabels.size(); ++beast)
        m_beastValueLabels[beast]->setString(to_str(uint32_t(valueOf(info, beast))));
    for (size_t star = 0; star < m_starItems.size(); ++star) {
        // This screen reads `lockTimestamp` as a bit mask with one bit for each star. The value 5
        // is 101 in binary, so it lights stars 0 and 2. The loop goes upwards, so `m_currentStar`
        // ends as 2.
        const bool isLit = info.lockTimestamp >> star & 1;
        m_starItems[star]->setEnabled(isLit);
        m_starEffects[star]->setVisible(isLit);
        if (isLit) m_currentStar = int(star);
    }
    // The shortcut is only of use while its star is dark. Once star 3 is lit, the player can
    // attack it directly.
    m_sacrificeButton->setEnabled(!m_starItems[SacrificeStar]->isEnabled());
    m_prayButton->setEnabled(!m_starItems[PrayStar]->isEnabled());
    // Continues the automatic series. With 3 attacks left, this sends one and leaves 2, and the
    // answer leads back here. With 0 left, it puts the buttons back into their manual state.
    onComfirm(m_autoAttackLeft);
}

// The modes count from 0 but the text keys from 1, so the first mode shows
// `politics.autoattacktype1`.
std::string CCGeneralSoulDialog::autoTypeText() const {
    return game_str(numberedKey("politics.autoattacktype%d", m_autoType + 1));
}

void CCGeneralSoulDialog::OnClick(int tag) {
    switch (tag) {
        case Leave: return menuCloseCallback();
        case Equip: return addToScene(make<CCAppendGeneralSoulDialog>())->setGeneralSoulDialogRef(this);
        case Fete: addToScene(make<feteSoulNoticeDialog>()); break;
        case Protect: return tick(m_protectButton, !isTicked(m_protectButton));
        case Report: return tick(m_reportButton, !isTicked(m_reportButton));
        case Skip: return tick(m_skipButton, !isTicked(m_skipButton));
        case Sacrifice: return sacrifice();
        case Pray: return pray();
        case Automatic: {
            if (m_isAutomatic) return stopAutoAttack();
            // The box keeps this callback and could call it after the soul screen has gone, so the
            // callback holds a weak reference and checks it first.
            const auto begin = [dialog = Weak<CCGeneralSoulDialog>(this)](int attacks) {
                if (dialog) dialog->onComfirm(attacks);
            };
            addToScene(make<CAutoAttackDialog>(begin, m_autoType, autoTypeText()), 100);
            break;
        }
        case AutomaticType:
            // Goes through the modes in a circle: 0, 1, 2, 0 for players who may pray, and 0, 1, 0
            // for the others, who never reach the prayer mode.
            m_autoType = AutoAttackMode((m_autoType + 1) % (mayPray() ? 3 : 2));
            return m_autoTypeLabel->setString(autoTypeText());
        default:
            // `FirstStar` is the last value of the enum, so the tags from there on belong to
            // stars. No second attack may start before the answer, because `m_isAttacking` and the
            // old amounts describe a single attack. The checks stop at the first refusal, so the
            // player sees one warning at most.
            if (!isAsking(S_2_C_GENERAL_SOUL_INFO) && !refusesProtection() && !refusesWithoutSouls(tag - FirstStar))
                attack(tag - FirstStar);
    }
}

void CCGeneralSoulDialog::warn(const std::string& key) { m_noticeLayer->showMsg(key, "0xff0000", StarNoticeAt); }
bool CCGeneralSoulDialog::refusesProtection() {
    const bool lacksGold = isTicked(m_protectButton) && G::charInfo.gold < ProtectionGold;
    if (lacksGold) warn("politics.lackgoals");
    return lacksGold;
}
bool CCGeneralSoulDialog::refusesWithoutSouls(int star) {
    const bool lacksSouls = CCDataTools::getAttackStarCost(star) > int64_t(G::charInfo.souls);
    if (lacksSouls) warn("politics.lackgeneralsoul");
    return lacksSouls;
}

// A box asks the player before a sacrifice or a prayer. His consent has no effect, because the protocol has no request
// for either.
void CCGeneralSoulDialog::sacrifice() {
    if (refusesProtection() || refusesWithoutSouls(SacrificeStar)) return;
    if (G::charInfo.silver < SacrificeSilver) return warn("politics.lackmoney");
    askOnce(CostNotice::Sacrifice, nullptr, {.z = 50})->setStr(game_str("politics.costmoneystartfete"));
}
void CCGeneralSoulDialog::pray() {
    // Prayer and protection are paid from the same gold, so their prices are added. If the prayer
    // cost 50, a protected one would need 60.
    if (G::charInfo.gold < prayerGold() + (isTicked(m_protectButton) ? ProtectionGold : 0))
        return warn("politics.lackgoals1");
    if (!refusesWithoutSouls(PrayStar))
        askOnce(CostNotice::Prayer, nullptr, {.z = 50})->setStr(game_str("politics.costgoalsstartfete", prayerGold()));
}

void CCGeneralSoulDialog::attack(int star) {
    const bool isProtected = isTicked(m_protectButton);
    // Set before the request, so that an update which arrives in the meantime can't overwrite the
    // old amounts.
    m_isAttacking = true;
    m_starEffects[size_t(star)]->setVisible(false);
    // Cleared before sending. If the flag is set when `attacked` runs, a battle has arrived since
    // this attack began.
    G::s2c_msg[S_2_C_GENERAL_SOUL_Battle] = false;
    // The message counts stars from 1, so star 0 is sent as 1. The callback keeps its own copy of
    // `isProtected`, because the player can change the box before the answer arrives.
    request(
        Packet_C2S_GeneralSoulAttack{uint32_t(star + 1), isProtected}, {S_2_C_GENERAL_SOUL_INFO},
        [this, star, isProtected] { attacked(star, isProtected); }, Quietly);
    disableUntilAnswered(m_starItems[size_t(star)], S_2_C_GENERAL_SOUL_INFO);
}

void CCGeneralSoulDialog::attacked(int star, bool wasProtected) {
    // Must be cleared before `updataInfo` is called below, which would otherwise return at once
    // and end the automatic series.
    m_isAttacking = false;
    const bool wasFought = G::s2c_msg[S_2_C_GENERAL_SOUL_Battle];
    if (wasFought && isTicked(m_reportButton)) CCDirector::shared().pushScene(make<CCPersonerBattleScene>());

    std::optional<size_t> beast;
    // Finds the beast that was fought. After a protected attack it is the first one whose amount
    // has grown: from 5, 2, 0, 1 to 5, 3, 0, 1 gives beast 1. Otherwise the opponent's name in the
    // battle decides.
    for (size_t i = 0; i < m_beastValueLabels.size() && !beast; ++i)
        if (wasProtected ? valueOf(G::preGeneralSoulInfo, i) < valueOf(G::generalSoulInfo, i)
                         : wasFought && G::generalsoulBattle.npc_name.str() ==
                                            game_str(numberedKey("politics.bbname%d", int(i) + 1)))
            beast = i;
    // If no battle has arrived, `generalsoulBattle` is outdated.
    const bool isWon = wasProtected ? wasFought || beast : wasFought && G::generalsoulBattle.iswin == 1;
    // Leaves without `updataInfo`, because the animation calls it at its end. The new amount
    // appears, and the next automatic attack starts, only after the soul has reached its column.
    if (isWon && beast && !isTicked(m_skipButton)) return showWin(star, *beast);
    // A defeat ends the series. The count is 0 before `updataInfo` runs, so that call doesn't
    // attack again.
    if (!isWon) {
        if (beast) warn(numberedKey("politics.beatbb%dfail", int(*beast) + 1));
        stopAutoAttack();
    }
    updataInfo();
}

void CCGeneralSoulDialog::showWin(int star, size_t beast) {
    m_noticeLayer->showMsg(numberedKey("politics.beatbb%dsuccess", int(beast) + 1), "0x00ff00", StarNoticeAt);
    const auto phase = [beast](const char* number, int frames) {
        return Do::animate(CDialogButtonWidget::createAnimal(frames, "wh006_" + to_str(BeastColours[beast]) + number),
                           0.5f);
    };
    auto* soul = add(this, make<CCSprite>(), m_starItems[size_t(star)]->getPosition() + CCPoint{0, 50});
    // `updataInfo` must stay in this sequence. Without it, a shown win would neither update the
    // amounts nor continue the automatic attacks.
    soul->runAction(
        Do::sequence({phase("_01_", 7), Do::together({Do::moveTo(0.5f, {beastColumn(beast), 120}), phase("_02_", 5)}),
                      phase("_03_", 10), Do::call(this, &CCGeneralSoulDialog::updataInfo), Do::remove()}));
}

// Sets the number of automatic attacks and starts the next one if possible. The attack box,
// `updataInfo` and `stopAutoAttack` all come through here, so the buttons always match the count.
// Zero or less means manual play.
void CCGeneralSoulDialog::onComfirm(int attacks) {
    debugLog("auto num: %d", attacks);
    m_isAutomatic = attacks > 0;
    m_autoAttackLeft = std::max(attacks, 0);
    m_closeButton->setEnabled(!m_isAutomatic);
    m_autoAttackLabel->setString(game_str(m_isAutomatic ? "politics.autoattackstop" : "politics.autoattack"));
    // While an answer is missing, only the count is stored. The `updataInfo` that follows the
    // answer picks it up and continues.
    if (!m_isAutomatic || isAsking(S_2_C_GENERAL_SOUL_INFO)) return;

    // An automatic attack goes to the highest lit star. It isn't possible if the number of this star is below `lowest`.
    const int lowest = m_autoType == AUTO_ATTACK_BY_SOUL    ? 0
                       : m_autoType == AUTO_ATTACK_BY_MONEY ? SacrificeStar
                                                            : PrayStar;
    // The larger of the two stars is used for the price, so the initial -1 of `m_currentStar` is
    // never looked up. For example, with star 2 lit and `lowest` at 3, the souls for star 3 are
    // checked, and then the last condition stops the series.
    if (refusesProtection() || refusesWithoutSouls(std::max(m_currentStar, lowest)) || m_currentStar < lowest)
        return stopAutoAttack();
    // Counted only after all checks have passed. After the last attack the count is 0, but
    // `m_isAutomatic` stays true until the answer brings `onComfirm(0)`.
    --m_autoAttackLeft;
    attack(m_currentStar);
}
// Doesn't take back an attack that has already been sent. Its answer is still handled, but no
// other attack follows.
void CCGeneralSoulDialog::stopAutoAttack() { onComfirm(0); }
