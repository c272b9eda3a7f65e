/*
 * Manages the senior medals: a list to choose from and, beside it, a panel for strengthening or
 * synthesis. `m_medalId` and `m_tab` hold the selection; changing either ends in `choosePanel`,
 * which rebuilds the panel. Server replies reach `follow`, which rebuilds the list as well.
 * `isBusy` holds back taps while a request or the synthesis animation runs, and `reloadUnless`
 * checks on paid requests whose answer brought no change.
 */
#include "features/medals/CSecondMedalDialog.h"

#include "config/lookups/entries.h"
#include "engine/CCAction.h"
#include "net/messages/character.h"
#include "net/messages/medals.h"
#include "state/EffectType.h"
#include "state/medals.h"
#include "ui/CCOKDialog.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/tellForceChange.h"

using namespace Protocol;

static const Opens<CSecondMedalDialog> NAMELESS;
static constexpr const char* SynthesisSheet = "Image/medalAnimal.plist";
// The layout writes the level 150 and the 30 of the discount text as plain numbers, so a change
// here needs one there.
static constexpr int HighestLevel = 150, GoldForDiscount = 30, SynthesisFeats = 1000;

CSecondMedalDialog::CSecondMedalDialog() {
    buildWith({"UI/a/a541.png", "UI/a/a541_01.png", "UI/a/a541_02.png", "UI/a/a541_03.png", "UI/a/a541_04.png",
               "UI/a/a541_05.png", "UI/a/a541_06.png", "UI/a/a541_07.png", "UI/a/a541_08.png", "UI/a/a541_09.png",
               "UI/a/a541_10.png", "UI/a/a542.png", "UI/a/a542_01.png", "UI/a/a543.png", "UI/a/a217.png",
               "UI/a/a219.png", "UI/a/a220.png", "Image/medalAnimal.plist", "Image/medalAnimal.pvr.ccz"},
              {this, &CSecondMedalDialog::build}, [this] { giveUp(100); });
}
void CSecondMedalDialog::build() {
    m_sheets.emplace();
    addSprite(this, "UI/a/a217.png", {15, 11}, BottomLeft, 1);
    reorderChild(addLabel(this, game_str("secondMedal.label.medalList"), {195, 425}, {255, 247, 28}, 15), 1);
    auto* menu = add(this, make<MyMenuNotPass>());
    const Frames frames{"c200_1.png", "c201_1.png", "c201_1.png"};
    m_tabs[0] = addTextBtn(menu, {StrengthenTab, frames, "secondMedal.label.strengthening", {432, 415}, Cream});
    m_tabs[1] = addTextBtn(menu, {SynthesisTab, frames, "secondMedal.label.synthesis", {539, 415}, Cream});
    addTextBtn(menu, {Return, frames, "secondMedal.label.return", {646, 415}, Cream});
    createPanel();
    await({S_2_C_MEDAL_INTENSIFY}, &CSecondMedalDialog::follow, EachTime);
    // The dialog may have opened before the medals arrived.
    await({S_2_C_MEDAL_INFO}, &CSecondMedalDialog::follow, EachTime);
}
// Looked up anew at each call, so it follows `m_medalId`. The result converts to false if the
// table has no such medal.
CCXMLData CSecondMedalDialog::medal() const { return CCDataTools::getSeniorMedalById(m_medalId); }

bool CSecondMedalDialog::isBusy() const {
    return m_isPlaying || isAsking(S_2_C_MEDAL_HANDLE, S_2_C_MEDAL_INTENSIFY, S_2_C_MEDAL_COMBINE, S_2_C_MEDAL_INFO);
}
// Waits for the answer to a paid request, and reloads the medals if `isDone` is still false. Otherwise, if the answer
// was lost, the player could pay again for something that he already has.
void CSecondMedalDialog::reloadUnless(std::function<bool()> isDone) {
    // `isDone` runs after the caller has returned, so callers must capture values, not references.
    when([this] { return !isAsking(S_2_C_MEDAL_INTENSIFY, S_2_C_MEDAL_COMBINE, S_2_C_BUY_MEDAL); },
         [this, isDone = std::move(isDone)] {
             if (!isDone()) request(Packet_C2S_LoadMedalInfo(), {S_2_C_MEDAL_INFO});
         },
         Quietly);
}
void CSecondMedalDialog::createPanel() {
    const auto choose = [this](int medalId) {
        if (!isBusy()) resetMedalInfo(medalId);
    };
    CMedalList* const former = m_list;
    // The new list is added before the former one goes, because the scroll offset is copied from
    // it.
    m_list = addList(make<CMedalList>(Callback<int>(choose)), {11, 15}, CMedalList::View, 1);
    if (former) {  // keeps the scroll position
        m_list->setContentOffset(former->getContentOffset());
        former->removeFromParent();
    }
    // At first nothing is selected, and the head of the list is taken. Later calls keep the
    // selected medal although the list is new.
    resetMedalInfo(m_medalId ? m_medalId : m_list->firstMedal());
}
// Lists the medals again. Does nothing during the animation of a synthesis, because `createPanel` runs when it ends.
void CSecondMedalDialog::follow() {
    if (!m_isPlaying) createPanel();
}
void CSecondMedalDialog::resetMedalInfo(int medalId) {
    // Must come before `choosePanel`, which reads the medal through this field.
    m_medalId = medalId;
    m_list->mark(medalId);
    choosePanel(m_tab);
}
void CSecondMedalDialog::choosePanel(int tab) {
    m_tab = tab;
    m_tabs[0]->setEnabled(tab != StrengthenTab);
    m_tabs[1]->setEnabled(tab != SynthesisTab);
    // The panel is rebuilt even if the tab stays the same; `startspending` uses this to redraw the
    // box for the gold option.
    discard(m_panel);
    if (medal()) tab == StrengthenTab ? createStrengthenPanel() : createSynthesisPanel();
}

void CSecondMedalDialog::onExit() {
    // Done on leaving and not at the end of the animation, so a dialog closed halfway also drops
    // the sheet.
    SpriteFrameCache::shared().removeSheet(SynthesisSheet);
    CCDialogBase1::onExit();
}

void CSecondMedalDialog::OnClick(int tag) {
    const CCXMLData senior = medal();
    const SeniorMedalTexts texts(senior, Medals::levelOf(m_medalId));
    // Comes before the busy check because a tip changes nothing.
    if (tag == Icon) return showTip(tag, texts.first + " " + texts.second);
    if (isBusy()) return;
    switch (tag) {
        case StrengthenTab:
        case SynthesisTab: return choosePanel(tag);
        case Return: removeFromParent(); return openTab(Tab::Medals);
        case Strengthen: return strengthenMenuCallback();
        case SpendGold: return startspending();
        case Synthesize: return synthesisMenuCallback();
        case FirstIngredient: return showMedalInfo1(tag, senior.number("mm1"));
        case SecondIngredient: return showMedalInfo1(tag, senior.number("mm2"));
    }
}

// Raising the level

void CSecondMedalDialog::strengthenMenuCallback() {
    // The button that opens this page lies in nearly the same place, so an impatient second tap would pay.
    if (hasJustOpened(1)) return;
    const int level = Medals::levelOf(m_medalId);
    const CCXMLData step = CCDataTools::getJunYinEXPById(level);
    // A level below 0 means that the player does not own the medal.
    if (level < 0) return refuse("secondMedal.label.tips3");
    if (level >= HighestLevel) return refuse("secondMedal.label.tips6");
    if (!step) return;
    if (G::charInfo.feats < uint32_t(step.number("exp"))) return refuse("secondMedal.label.tips4");
    if (m_spendsGold && G::charInfo.gold < GoldForDiscount) return refuse("rider.label.goldNotEnough");
    // A medal that adds soldiers must be taken off before it is strengthened.
    const CCXMLData senior = medal();
    // Slot 0 means that the medal is not worn, so it can be strengthened without asking.
    if (Medals::slotOf(m_medalId) == 0 ||
        (senior.number("attrType") != EffectType::Soldiers && senior.number("attrType2") != EffectType::Soldiers))
        return strengthen(m_medalId, m_spendsGold);
    // Medal and option are copied, so the confirmation applies to what was selected when the
    // question came up. The strengthening is sent from the reply's handler, after the medal has
    // been taken off.
    ask(Callback<>([this, medalId = m_medalId, forGold = m_spendsGold] {
            request(
                Packet_C2S_HandleMedal{uint32_t(medalId), 0}, {S_2_C_MEDAL_HANDLE},
                [this, medalId, forGold] { strengthen(medalId, forGold); }, Quietly);
            tellForceChange();
        }),
        6666)
        ->setStr1(game_str("secondMedal.label.tips5"));
}
void CSecondMedalDialog::strengthen(int medalId, bool forGold) {
    // No handler is given here: the reply runs `follow`, registered in `build`.
    request(Packet_C2S_MedalIntensify{uint16_t(medalId), forGold}, {S_2_C_MEDAL_INTENSIFY});
    tellForceChange();
    // The level is read now, before the answer can change it. If it was 12 and is still 12
    // afterwards, the medals are loaded again.
    reloadUnless([medalId, level = Medals::levelOf(medalId)] { return Medals::levelOf(medalId) != level; });
}
void CSecondMedalDialog::startspending() {
    if (!Medals::isOwned(m_medalId)) return refuse("secondMedal.label.tips3");
    // Gold is needed to switch the option on, not to switch it off.
    if (!m_spendsGold && G::charInfo.gold < GoldForDiscount) return refuse("rider.label.goldNotEnough");
    m_spendsGold = !m_spendsGold;
    choosePanel(m_tab);
}

// Synthesis: making a medal from two others

void CSecondMedalDialog::synthesisMenuCallback() {
    // Ownership is not checked here: the button is enabled just when both ingredients are owned
    // and the result is not.
    if (G::charInfo.feats < SynthesisFeats) return refuse("secondMedal.label.tips4");
    ask(Callback<>(this, &CSecondMedalDialog::synthesis), 6666)
        ->setStr1(game_str("secondMedal.label.tips1", SynthesisFeats, 2));
}
void CSecondMedalDialog::synthesis() {
    const CCXMLData senior = medal();
    const int first = senior.number("mm1"), second = senior.number("mm2");
    // Worn ingredients are taken off first. These messages go out ahead of the combination without
    // waiting for replies.
    for (const int used : {first, second})
        if (Medals::slotOf(used)) send(Packet_C2S_HandleMedal{uint32_t(used), 0});
    request(
        Packet_C2S_MedalCombine{uint16_t(first), uint16_t(second)}, {S_2_C_MEDAL_COMBINE},
        [this, medalId = m_medalId] { waitSynthesis(medalId); }, Quietly);
    reloadUnless([medalId = m_medalId] { return Medals::isOwned(medalId); });
}
void CSecondMedalDialog::waitSynthesis(int medalId) {
    // Skip the animation if the player has selected another medal or tab meanwhile.
    if (m_medalId != medalId || m_tab != SynthesisTab) return follow();
    // From here `follow` does nothing and `isBusy` is true, so `m_panel`, to which the animation
    // holds a plain pointer, is not discarded.
    m_isPlaying = true;
    SpriteFrameCache::shared().addSheet(SynthesisSheet);
    for (const int used : {FirstIngredient, SecondIngredient}) m_panelMenu->removeChildByTag(used);
    // Returns a function and starts nothing yet; the sequence below calls it when its turn comes.
    const auto play = [panel = m_panel](CCPoint at, int frames, const char* prefix, float seconds) {
        return [=] { CDialogButtonWidget::playAnimal(panel, at, frames, prefix, seconds, 100000); };
    };
    const auto end = [this] {
        m_isPlaying = false;
        // Catches up on replies that `follow` skipped during the animation.
        createPanel();
    };
    // Each wait lasts as long as the animation before it, so `end` runs after 1.5 + 0.8 = 2.3
    // seconds.
    runAction(Do::sequence({Do::call(play({204, 235}, 15, "QT046_", 1.5f)), Do::wait(1.5f),
                            Do::call(play({204, 288}, 8, "QT047_", 0.8f)), Do::wait(0.8f), Do::call(end)}));
}

// Shows the effect of an ingredient that the player owns. Otherwise asks whether he wants to buy it, or names the level
// that he needs for it.
void CSecondMedalDialog::showMedalInfo1(int button, int medalId) {
    const CCXMLData ingredient = CCDataTools::getMedalInfoById(medalId);
    if (Medals::isOwned(medalId)) {
        const CCXMLData effect = ingredient.child("Effects").child("Effect");
        const Medals::Effect text = Medals::effectText(effect.number("effectType"), effect.decimal("value"));
        return showTip(button, text.name + text.value);
    }
    const int needed = ingredient.number("level"), price = Medals::priceOf(ingredient);
    const bool isOpen = G::mainLevel() >= needed;
    const auto buy = [this, medalId, isOpen, price] {
        // With too low a level the question merely names the needed level, so confirming it does
        // nothing.
        if (!isOpen) return;
        if (int64_t(G::charInfo.gold) < price) return refuse("politics.notgoal");
        request(Packet_C2S_BuyMedal{uint16_t(medalId)}, {S_2_C_BUY_MEDAL}, &CSecondMedalDialog::waitBuyMedal);
        reloadUnless([medalId] { return Medals::isOwned(medalId); });
    };
    const std::string condition = ingredient.child("Condition").text("desc");
    ask(isOpen ? game_str("dialog.medal.text17", condition, price) : game_str("dialog.medal.text18", condition, needed),
        Callback<>(buy), 111);
}
void CSecondMedalDialog::waitBuyMedal() {
    // After a refusal the medal is still missing, so `reloadUnless` loads the medals.
    if (G::s_buyMedal.result != Packet_S2C_BuyMedal::Bought) return refuse("dialog.medal.text11");
    request(Packet_C2S_LoadMedalInfo(), {S_2_C_MEDAL_INFO}, [] {});  // `follow` handles the reply
}
