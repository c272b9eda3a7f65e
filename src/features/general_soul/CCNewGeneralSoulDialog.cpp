/*
 * Builds the screen of the five soul beasts and handles feeding, resetting and locking them. The
 * first pass of `OnInitUi` only shows the background and asks for the data. When the data arrives,
 * `OnCmdIdObserver` stores it in `model` and refreshes the dialog, which then gets its full set of
 * widgets. `inject`, `reset` and `turnLock` send requests, and the new state comes back along the
 * same path. After a reset, `showLvlUpAnimation` counts the levels up through a chain of
 * animations that `OnAnimationEnd` keeps going. What must survive a rebuild is kept in `model` and
 * in plain members.
 */
#include "features/general_soul/CCNewGeneralSoulDialog.h"

#include <cstdio>

#include "app/DebugLog.h"
#include "engine/CCAction.h"
#include "engine/liesOn.h"
#include "features/general_soul/CCNewGeneralSoulInjectDialog.h"
#include "features/general_soul/CCNewGeneralSoulInstructionDialog.h"
#include "features/general_soul/CCNewGeneralSoulResetDialog.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/CCDataUitls.h"
#include "state/general_soul.h"
#include "ui/CheckBox.h"
#include "ui/disableUntilAnswered.h"
#include "ui/keepText.h"
#include "ui/Numbers.h"
#include "ui/tellForceChange.h"
#include "ui/TextLines.h"

using namespace Protocol;

static const Opens<CCNewGeneralSoulDialog> NAMELESS{[] { CCNewGeneralSoulDialog::addDialogToScene(); }};

namespace {
enum SoulButton { CloseSouls = 1, InjectSouls, ResetSouls, LockSouls, UnlockSouls, SoulRules, SkipCountUp };
enum SoulBox { LockBox = 1, UnlockBox, StayLockedBox };
// From `FirstFlash` on, each beast has two ids: one for its flash, and one for the animation after the flash.
enum SoulAnimation { SoulCentre, Locking, Unlocking, FirstFlash };

constexpr CCPoint SoulCentreAt{580, 285};
constexpr Button CloseSoulsButton{CloseSouls, "c48", "generalsoul.text1", {745, 23}, Sand, 16};
}  // namespace

void CCNewGeneralSoulDialog::OnInit() {
    // A filled map shows that the media have been loaded, so a later pass goes straight to
    // building the widgets.
    if (!m_sheets.empty()) return OnInitUi();
    buildWith(
        {"Image/GeneralSoul.plist", "Image/GeneralSoul1.plist", "UI/a/a145.png", "UI/a/a318.png", "UI/a/a654.png",
         "Image/Anim/QT146.plist", "Image/Anim/QT147_1.plist", "Image/Anim/QT147_2.plist", "Image/Anim/QT148.plist",
         "Image/Anim/QT149.plist"},
        [this] {
            for (const char* sheet : {"Image/GeneralSoul.plist", "Image/GeneralSoul1.plist"})
                m_sheets.try_emplace(sheet, sheet);
            OnInitUi();
        },
        [this] { Close(); });
}

void CCNewGeneralSoulDialog::OnInitUi() {
    // Registered before the request below is sent, so that the answer finds its observer.
    AddCmdIdObserver({S_2_C_GENERAL_SOUL_INFO});
    addSpriteFrame(this, "xwh_bj.jpg", {400, 240});
    CCMenu* menu = add(this, make<MyMenuNotPass>(), {}, 50);
    // Everything after this block reads the levels and the lock from `model`, which has no data
    // from the server yet.
    if (!m_infoReceived) {
        // Offer a close button after three seconds. The dialog covers the screen, so the player would be stuck if the
        // server doesn't answer.
        runAction(Do::sequence({Do::wait(3), Do::call([this, menu] { addTextBtn(menu, CloseSoulsButton); })}));
        return send(Packet_C2S_GeneralSoulInfo());
    }
    addBoards();
    addSpriteFrame(this, model.isLocked() ? "xwh008_2.png" : "xwh008_1.png", {580, 287});
    play("QT146", 12, SoulCentreAt, SoulCentre);
    addBeasts();
    m_lockTimeLabel = addLabel(this, "", {895, 325}, Red, AlignLeft, 18);
    addButtons(menu);
    addTip();
    // Comes after `addBeasts`, because it writes to the level labels created there.
    showLvlUpAnimation();
}

// Only `SoulCentre` passes true as the last argument of `addAnimation`. It must not end like the
// others, because `OnAnimationEnd` has no branch for its id.
void CCNewGeneralSoulDialog::play(const std::string& effect, int frames, CCPoint at, int id) {
    const std::string sheet = "Image/Anim/" + effect + ".plist";
    m_sheets.try_emplace(sheet, sheet);
    addAnimation(this, sheet, effect + "_00", frames, at, id, id == SoulCentre);
    // `addAnimation` has added the sheet a second time. Without this call it would stay loaded after the dialog has
    // closed.
    SpriteFrameCache::shared().removeSheet(sheet);
}

void CCNewGeneralSoulDialog::addBoards() {
    constexpr ccColor3B pale{255, 255, 190};
    CCSprite* board = addSpriteFrame(this, "xwh005.png", {200, 310});
    CCSprite* stocks = addSpriteFrame(board, "xwh006.png", middle(board) - CCPoint{0, 198});
    addSpriteFrame(this, "xwh007_1.png", {580, 280});
    addLabel(board, game_str("generalsoul.text17"), {372, 213}, pale, AlignLeft);
    for (size_t i = 0; i < SoulBeasts.size(); ++i) {
        const SoulModel::Beast& beast = model.beasts[i];
        // The rows are 30 apart, so the first beast is at 195 and the fifth at 75. The bonus
        // stands 16 below its row and thus still above the next one.
        const float y = 195 - 30 * float(i);
        const std::string level = " LV" + to_str(beast.level) + game_str("generalsoul.text0");
        addLabelLine(board, {130, y}, 14, RightMiddle, {{game_str(SoulBeasts[i].nameKey), Yellow}, {level, White}});
        addLabelLine(board, {122, y}, 14, LeftMiddle, {{beast.desc, White}});
        addLabelLine(board, {122, y - 16}, 14, LeftMiddle, {{SoulBeasts[i].bonus(beast.bonus), Green}});
    }
    const auto addStock = [&](const char* key, const uint32_t& amount, float y) {
        addLabel(stocks, game_str(key), {-245, y}, pale, AlignRight, 18);
        // The function reads the amount through a reference, long after `addBoards` has returned.
        // Pass only variables that outlive the label, such as the fields of `G::charInfo`, and no
        // local ones.
        keepText(addLabel(stocks, "", {470, y}, White, AlignLeft, 18), [&amount] { return to_str(amount); });
    };
    addStock("generalsoul.text5", G::charInfo.souls, 98);
    addStock("generalsoul.text7", G::charInfo.gold, 75);
    addStock("generalsoul.text6", G::charInfo.silver, 53);
}

void CCNewGeneralSoulDialog::addBeasts() {
    for (size_t i = 0; i < SoulBeasts.size(); ++i) {
        const SoulBeast& beast = SoulBeasts[i];
        Emblem& emblem = m_emblems[i];
        emblem.picture = addSpriteFrame(this, beast.emblem, beast.at);
        emblem.highlight = addSpriteFrame(this, beast.highlight, beast.at);
        emblem.highlight->setVisible(false);
        CCNode* line = addLabelLine(this, beast.at + CCPoint{10, -20}, 16, Middle,
                                    {{game_str(beast.nameKey), Yellow}, {"LV" + to_str(model.beasts[i].level), White}});
        reorderChild(line, 50);
        // Tag 2 belongs to the second part of the line, which is the level. If another part is put
        // before it, this number must change too, because `showLevel` overwrites the text of this
        // label.
        emblem.level = static_cast<CCLabel*>(line->getChildByTag(2));
    }
}

void CCNewGeneralSoulDialog::addButtons(CCMenu* menu) {
    constexpr ccColor3B ember{243, 100, 30}, ivory{255, 254, 249};
    // The tag also records the state in which the button was built. `OnTick` reads it to find out
    // whether there is a lock that can run out.
    m_lockBtn = model.isLocked() ? addTextBtn(menu, {UnlockSouls, "c320", "generalsoul.text12", {580, 286}, ember, 16})
                                 : addTextBtn(menu, {LockSouls, "c321", "generalsoul.text4", {580, 286}, ember, 16});
    disableUntilAnswered(m_lockBtn.get(), S_2_C_GENERAL_SOUL_INFO);
    addTextBtn(menu, {InjectSouls, "c292", "generalsoul.text2", {475, 90}, ivory, 16});
    addTextBtn(menu, {ResetSouls, "c292", "generalsoul.text3", {685, 90}, ivory, 16});
    addTextBtn(menu, CloseSoulsButton);
    addTextBtn(menu, {SoulRules, "c47", "generalsoul.text20", {745, 450}, Sand, 16});
    CCMenuItem* skip = addCheckBox(*this, menu, {SkipCountUp, "c206", "", {460, 25}});
    addLabel(skip, game_str("generalsoul.text21"), {409, middle(skip).y}, White, AlignLeft);
    // The choice is a member and the box is not, so each rebuild has to tick the new box again.
    tick(skip, m_skipsAnimation);
    m_skipBox = skip;
}

void CCNewGeneralSoulDialog::addTip() {
    CCNode* panel = add(this, make<CCLayerColor>(ccColor4B{0, 0, 0, 180}, 450.f, 120.f), {}, 100);
    panel->setVisible(false);
    // The four lines stand at 100, 74, 48 and 22, which fits into the panel's height of 120.
    // `showTip` fills them by index.
    for (size_t i = 0; i < m_tipLabels.size(); ++i)
        m_tipLabels[i] = addLabel(panel, "", {360, 100 - 26 * float(i)}, White, AlignLeft);
    m_tipPanel = panel;
}

void CCNewGeneralSoulDialog::OnClick(int tag) {
    // When all beasts have reached their highest level, neither feeding nor a reset is possible,
    // so both buttons end here with the same message.
    if ((tag == InjectSouls || tag == ResetSouls) && model.isAllMaxLvl()) return toast(game_str("generalsoul.text22"));
    switch (tag) {
        // If the player closes the dialog during the locking animation, the lock that he has
        // confirmed is still requested.
        case CloseSouls: lockAtLast(); return Close();
        case InjectSouls: CCNewGeneralSoulInjectDialog::addDialogToScene(this); break;
        case ResetSouls:
            if (model.isLocked()) return refuse("generalsoul.text19");
            CCNewGeneralSoulResetDialog::addDialogToScene(this);
            break;
        case LockSouls: addOkDialogToScene(LockBox, game_str("generalsoul.text13")); break;
        case UnlockSouls:
            // `NoEnd` means a lock without a countdown, which the player may ask to end. Otherwise
            // the countdown is already running, and the other box asks a different question.
            if (model.lockTimestamp == SoulModel::NoEnd)
                addOkDialogToScene(UnlockBox, game_str("generalsoul.text14"));
            else
                addOkDialogToScene(StayLockedBox, game_str("generalsoul.text18"));
            break;
        case SoulRules: CCNewGeneralSoulInstructionDialog::addDialogToScene(this); break;
        case SkipCountUp:
            m_skipsAnimation = !m_skipsAnimation;
            tick(m_skipBox.get(), m_skipsAnimation);
            if (!m_skipsAnimation) return;
            // Rebuilds the labels with the real levels, which cuts off a count that is still
            // running. It doesn't start again, because `showLvlUpAnimation` has already cleared
            // `resetToShow`.
            return Refresh();
    }
}

void CCNewGeneralSoulDialog::OnOKDialog(int box, bool, bool cancelled) {
    // The same message locks and unlocks the beasts. If the lock has changed since the question, the message would do
    // the opposite of what the player has confirmed.
    if (cancelled || (box == UnlockBox) != (model.lockTimestamp == SoulModel::NoEnd)) return;
    // The two boxes of a locked screen send the message at once. A new lock plays its animation
    // first, and `OnAnimationEnd` then sends the message through `lockAtLast`.
    if (box != LockBox) return turnLock();
    if (m_lockBtn) m_lockBtn->setVisible(false);
    // Marks a lock that is confirmed but not yet requested, so that closing the dialog can make up
    // for the missing end of the animation.
    m_isLocking = true;
    play("QT147_1", 18, SoulCentreAt, Locking);
}
void CCNewGeneralSoulDialog::turnLock() {
    request(Packet_C2S_GeneralSoulLock(), {S_2_C_GENERAL_SOUL_INFO});
    if (m_lockBtn) disableUntilAnswered(m_lockBtn.get(), S_2_C_GENERAL_SOUL_INFO);
}
// Requests the lock if the player has confirmed it and no request has been sent yet. Does nothing if the beasts have
// been locked meanwhile. Otherwise the message would unlock them.
void CCNewGeneralSoulDialog::lockAtLast() {
    // `std::exchange` clears the mark whether or not the message is sent. The click on the close
    // button, `OnUninit` and the end of the animation can therefore all call this, and only the
    // first call has an effect.
    if (std::exchange(m_isLocking, false) && model.lockTimestamp != SoulModel::NoEnd) turnLock();
}

bool CCNewGeneralSoulDialog::OnCmdIdObserver(int) {
    m_infoReceived = m_hasNews = true;
    // Must come before both refreshes, because this dialog and the reset dialog read their values
    // from `model`.
    model.parseSoulInfo();
    Refresh();
    if (auto* dialog = CCNewGeneralSoulResetDialog::pThis) dialog->Refresh();  // the price depends on the levels
    return true;
}

void CCNewGeneralSoulDialog::inject(int count) {
    // One answer at a time: `showGains` reads the shared `G::generalSoulEquipInfo`, which the next
    // answer would replace.
    if (isAsking(S_2_C_GENERAL_SOUL_EQUIP_INFO)) return;
    model.lastInjected = count;
    const auto injected = [this, count] {
        if (auto* dialog = CCNewGeneralSoulInjectDialog::pThis) dialog->Close();
        // The total is what the player has spent, not a sum of the gains. At five points a
        // portion, 20 portions are reported as 100.
        showGains(1, "generalsoul.text15_1", SoulModel::SoulsEach * count);
    };
    request(Packet_C2S_GeneralSoulLevelUp{uint32_t(count)}, {S_2_C_GENERAL_SOUL_EQUIP_INFO}, injected, Quietly);
    // Also request the new experience, because the answer to the feeding contains only the gains.
    request(Packet_C2S_GeneralSoulInfo(), {S_2_C_GENERAL_SOUL_INFO});
    tellForceChange();
}
void CCNewGeneralSoulDialog::reset(int option) {
    // After an injection, the price is unknown until the new levels have arrived.
    if (isAsking(S_2_C_GENERAL_SOUL_EQUIP_INFO, S_2_C_GENERAL_SOUL_INFO)) return;
    model.lastResetOption = option;
    // Option 0 has no beast, so it is handled apart. Option 3 means the beast at index 2.
    const int type = option == 0 ? SoulModel::ResetAll : SoulBeasts[size_t(option - 1)].resetType;
    // Cleared before the request, so that in `wasReset` a true value can only come from data that
    // arrived after it.
    m_hasNews = false;
    const auto wasReset = [this, type] {
        if (auto* dialog = CCNewGeneralSoulResetDialog::pThis) dialog->Close();
        const auto& gains = G::generalSoulEquipInfo;
        showGains(2, "generalsoul.text16_1",
                  int32_t(int64_t(gains.dragon) + gains.tiger + gains.suzaku + gains.basaltic));
        // The new levels arrive before this answer or after it. If they have already arrived, show them now.
        model.resetToShow = type;
        if (m_hasNews) Refresh();
    };
    request(Packet_C2S_GeneralSoulReset{uint32_t(type)}, {S_2_C_GENERAL_SOUL_EQUIP_INFO}, wasReset, Quietly);
    if (!m_skipsAnimation) tellForceChange();
}
// Must run while the answer is being handled, because the single gains come from
// `G::generalSoulEquipInfo` and not from the caller.
void CCNewGeneralSoulDialog::showGains(int box, const char* key, int64_t total) {
    const auto& gains = G::generalSoulEquipInfo;
    addConfirmDialogToScene(
        box, game_str(key, total, gains.dragon, gains.tiger, gains.suzaku, gains.basaltic, gains.kunpeng), 16);
}

void CCNewGeneralSoulDialog::OnTick() {
    // Without data, or with a lock that has no end, there is nothing to count down.
    if (!m_infoReceived || model.lockTimestamp == SoulModel::NoEnd) return;
    model.countDown();
    if (!m_lockTimeLabel) return;
    if (const int64_t left = model.lockLeftTime; left >= 0) {
        m_lockTimeLabel->setString(CCDataUitls::getTimeHourStr(int32_t(left)));
    } else if (m_lockBtn->getTag() == UnlockSouls && m_lockBtn->isVisible()) {
        // Hiding the button also makes this branch run only once. The next tick finds it invisible
        // and doesn't start the animation again.
        m_lockBtn->setVisible(false);
        play("QT147_2", 18, SoulCentreAt, Unlocking);
    }
}

// Returns the beast's index plus 1, so that 0 can mean that no beast was touched. `OnDragEnd`
// relies on this. The pictures are missing until the data has arrived, hence the check for null.
int CCNewGeneralSoulDialog::OnDragBegin(CCPoint at) {
    for (size_t i = 0; i < m_emblems.size(); ++i) {
        const CCSprite* picture = m_emblems[i].picture.get();
        if (!picture || !liesOn(picture, at)) continue;
        debugLog("CCNewGeneralSoulDialog::OnDragBegin tag = %zu", i + 1);
        showTip(i, convertToNodeSpace(at));
        return int(i) + 1;
    }
    return 0;
}
void CCNewGeneralSoulDialog::OnDragEnd(int beast, CCPoint) {
    debugLog("CCNewGeneralSoulDialog::OnDragEnd tag = %d", beast);
    if (beast > 0) hideTip();
}
void CCNewGeneralSoulDialog::showTip(size_t index, CCPoint at) {
    // Also removes the highlight of a beast that was touched before, so that no two are lit
    // together.
    hideTip();
    m_emblems[index].highlight->setVisible(true);
    m_tipPanel->setVisible(true);
    // The panel is 450 wide and 120 high, so its upper right corner lies at the touched point. A
    // touch at 600, 300 puts the lower left corner at 150, 180.
    m_tipPanel->setPosition(at - CCPoint{450, 120});
    const SoulBeast& kind = SoulBeasts[index];
    const SoulModel::Beast& beast = model.beasts[index];
    m_tipLabels[0]->setString(game_str(kind.nameKey) + " LV" + to_str(beast.level));
    m_tipLabels[1]->setString(game_str("generalsoul.tip1") + beast.desc + " " + kind.bonus(beast.bonus));
    // At the highest level there is no next bonus and no experience to gain, so the last two lines
    // stay empty.
    const bool isHighest = beast.level == beast.maxLevel;
    const std::string next = game_str("generalsoul.tip2");
    m_tipLabels[2]->setString(isHighest ? "" : next + beast.desc + " " + kind.bonus(beast.nextBonus));
    m_tipLabels[3]->setString(isHighest ? "" : next + outOf(beast.exp, beast.nextExp));
}
void CCNewGeneralSoulDialog::hideTip() {
    // `addTip` runs after `addBeasts`, so if the panel exists, the highlights used below exist as
    // well.
    if (!m_tipPanel) return;
    m_tipPanel->setVisible(false);
    for (const Emblem& emblem : m_emblems) emblem.highlight->setVisible(false);
}

void CCNewGeneralSoulDialog::showLvlUpAnimation() {
    // Takes the reset out of `model` even if the animation is skipped. Otherwise a later refresh
    // would play it again.
    const int type = std::exchange(model.resetToShow, SoulModel::NoReset);
    if (type == SoulModel::NoReset || m_skipsAnimation) return;
    for (size_t i = 0; i < SoulBeasts.size(); ++i) {
        const SoulModel::Beast& beast = model.beasts[i];
        // The beast that keeps its experience starts from its earlier level, the others from 0.
        // The smaller value is taken, so the label never starts above the real level: an earlier 7
        // with a current 5 starts at 5.
        showLevel(i, SoulBeasts[i].resetType == type ? std::min(beast.lastLevel, beast.level) : 0);
        flashIfBehind(i);
    }
}
// `shownLevel` is the counter of the animation and may lag behind the level in `model`.
// `flashIfBehind` compares the two.
void CCNewGeneralSoulDialog::showLevel(size_t beast, int level) {
    m_emblems[beast].shownLevel = level;
    m_emblems[beast].level->setString("LV" + to_str(level));
}
void CCNewGeneralSoulDialog::flashIfBehind(size_t beast) {
    if (m_emblems[beast].shownLevel >= model.beasts[beast].level) return;
    // Beast 2 gets id 7 for its flash, and `OnAnimationEnd` uses 8 for the animation that follows
    // it.
    play("QT148", 12, SoulBeasts[beast].at, FirstFlash + 2 * int(beast));
}
void CCNewGeneralSoulDialog::OnAnimationEnd(int id) {
    if (id == Locking) return lockAtLast();
    if (id == Unlocking) {
        // Rebuilds the screen at once from the local state, and then asks the server for its own.
        Refresh();
        return send(Packet_C2S_GeneralSoulInfo());
    }
    removeAnimation(id);
    // Both ids of a beast lead back to its index: 7 and 8 give 4 / 2 and 5 / 2, which is 2 each
    // time. An odd difference means that the second animation has ended, so the next flash may
    // follow. From level 0 to 3 this makes three rounds, until `flashIfBehind` finds nothing left
    // to show.
    const size_t beast = size_t(id - FirstFlash) / 2;
    if ((id - FirstFlash) % 2) return flashIfBehind(beast);
    showLevel(beast, m_emblems[beast].shownLevel + 1);
    play("QT149", 12, SoulBeasts[beast].at, id + 1);
}
