/*
 * Shows a list of bloodlines beside a page about the chosen one. The list is a scroll view that
 * holds a pointer to the dialog and calls updateInfo on each click; updateInfo then fills eight
 * labels and has describe rebuild the long text. The view makes its first choice while it is being
 * built, so the labels from HorseMSGDialog::OnInit must exist by then.
 */
#include "features/horses/HorseMSGDialog.h"

#include "config/lookups/horses.h"
#include "config/numberedKey.h"
#include "features/horses/Horses.h"
#include "state/horses.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/HelpText.h"

static const Opens<HorseMSGDialog> NAMELESS{[] { HorseMSGDialog::addDialogToScene(); }};

namespace {

// The list of bloodlines. A button is disabled if its bloodline is selected, or if the player has no such horse.
class CCHorseMGSNoticeInstructionView : public CCDialogViewUiExt {
public:
    // The view does not own the dialog and uses the pointer on every click, so the dialog must
    // outlive it.
    explicit CCHorseMGSNoticeInstructionView(HorseMSGDialog* dialog) : m_dialog(dialog) {}

private:
    CCSize OnInit() override {
        m_menu = add(m_content, make<MyMenu>(), {}, 8);
        float height = 0;
        // Buttons hang downwards from 0, at y -25, -75, -125 and so on. The height grows by 50 for
        // each and is returned as the size of the content, so nine bloodlines give 450.
        for (const CCXMLData& blood : Horses::shownBloods()) {
            const int ident = blood.number("ident");
            const bool isOwn = CCDataTools::isHaveHorse(CCDataTools::getHorseIdentByBlood(ident));
            // An owned bloodline's button is disabled while it is selected, so its third picture
            // marks the selection. The others get no third picture and carry the d998 badge.
            const Frames frames{"c279_1.png", "c279_2.png", isOwn ? "c279_4.png" : nullptr};
            CCMenuItem* button =
                addTextBtn(m_menu, {Horses::BloodTag + ident, frames, "", {80, -25 - height}, {228, 254, 243}});
            getTextBtnLabel(button)->setString(blood.text("name"));
            button->setScale(0.8f);
            button->setEnabled(isOwn);
            if (!isOwn) addSpriteFrame(button, "d998.png", {button->getContentSize().width - 20, middle(button).y});
            height += 50;
        }
        // Opens the page of the horse selected in the stable. It has to wait until the buttons
        // exist, because OnClick looks them up by tag.
        OnClick(Horses::BloodTag + CCDataTools::getHorseBloodByIdent(G::s_horseId));
        return {0, height};
    }
    void OnClick(int tag) override {
        m_dialog->updateInfo(tag - Horses::BloodTag);
        if (m_chosen) m_chosen->setEnabled(true);
        // Null if the bloodline has no button in the list. The page has already been updated by
        // then, and no button is marked.
        m_chosen = static_cast<CCMenuItem*>(m_menu->getChildByTag(tag));
        if (m_chosen) m_chosen->setEnabled(false);
    }

    HorseMSGDialog* const m_dialog;
    CCMenu* m_menu = nullptr;
    // The button of the bloodline on show, or null if there is none.
    CCMenuItem* m_chosen = nullptr;
};

}  // namespace

void HorseMSGDialog::OnInit() {
    CCSprite* page = addSprite(this, "UI/a/a800_2.png", {460, 240});
    CCSprite* index = addSprite(this, "UI/a/a800_1.png", {100, 240});
    addTextBtn(add(page, make<MyMenu>()), {Horses::CloseTag, "c272", "", {595, 440}});
    const auto addTitle = [this](CCNode* parent, const char* key, CCPoint at) {
        addPlate(parent, "d1010.png", at, game_str(key), {193, 255, 228}, 14);
    };
    addTitle(index, "horse.zhuanji.text11", {middle(index).x, 425});
    addTitle(page, "horse.zhuanji.text12", {85, 410});
    addSprite(page, "UI/a/a801.png", {middle(page).x + 10, 397});
    CCSprite* strip = nullptr;
    for (int i = 0; i < int(m_valueLabels.size()); ++i) {
        // Two captions share a strip: even indexes create it and odd ones use its right half. The
        // strips therefore stand 28 apart, at y 375, 347, 319 and 291.
        const bool isLeft = i % 2 == 0;
        if (isLeft) strip = addSprite(page, "UI/a/a802.png", {300, 375 - 14 * float(i)});
        CCLabel* caption = addLabel(strip, game_str(numberedKey("horse.zhuanji.text%02d", i + 1)),
                                    {isLeft ? 45.f : 300.f, middle(strip).y}, {255, 251, 185});
        m_valueLabels[size_t(i)] = addLabel(caption, "", {740, middle(caption).y}, {250, 244, 248}, AlignLeft);
    }
    // Index 5 is the growth value in the list that updateInfo builds.
    m_valueLabels[5]->setColor({213, 95, 5});
    addTitle(page, "horse.zhuanji.text13", {85, 255});
    addSprite(page, "UI/a/a801.png", {middle(page).x + 10, 242});
    addSprite(page, "UI/a/a803.png", {middle(page).x, 130})->setScaleY(0.9f);
    // A general text fills the space until updateInfo puts a bloodline's own description there.
    describe(game_str("horse.info.text28"));
}
void HorseMSGDialog::OnInitScrollView(std::vector<InitViewStu>& views) {
    views.push_back({make<CCHorseMGSNoticeInstructionView>(this), {35, 55}, {130, 370}});
}

// Creates a new view for each text, so that its scroll range fits the text.
void HorseMSGDialog::describe(const std::string& text) {
    discard(m_infoView);
    m_infoView = addHelpText(this, {.view = {200, 50, 540, 200},
                                    .paragraphs = {text},
                                    .at = {200, 10},
                                    .width = 520,
                                    .color = {173, 225, 203},
                                    .size = 14});
}

void HorseMSGDialog::updateInfo(int bloodId) {
    using namespace CCDataTools;
    const CCXMLData blood = getHorseBloodCfgByIdent(bloodId);
    // An unknown bloodline leaves the page as it is.
    if (!blood) return;
    const int horse = getHorseIdentByBlood(bloodId);
    const std::string grade = game_str("horse.zhuanji.text10");
    // The order must match the captions text01 to text08 set in OnInit, with one entry for each
    // label. The second entry joins the horse's level and the bloodline's highest one: level 3 of
    // 9 reads as 3/9, with the grade word after each number.
    const std::string values[] = {
        blood.text("name"),
        getHorseCfgByIdent(horse).text("level") + grade + "/" + to_str(getHorseAllLevelByBlood(bloodId)) + grade,
        blood.text("name"),
        to_str(Horses::Stars(horse).lit) + game_str("horse.zhuanji.text09"),
        blood.text("location"),
        getHorseGrowth(blood.number("growth")) + " " + game_str("horse.zhuanji.text14"),
        blood.text("bloodDesc"),
        getHorseQuality(blood.number("qualityType"), "name")};
    for (size_t i = 0; i < m_valueLabels.size(); ++i) m_valueLabels[i]->setString(values[i]);
    describe(blood.text("desc"));
}
