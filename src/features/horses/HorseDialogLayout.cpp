/*
 * Loads the pictures of the stable screen and builds its fixed parts: labels, bonus rows,
 * attribute panel, star row, buttons and the cover for locked horses. OnInit asks for the files,
 * and resourceCheck then builds everything and calls for the horse data. Many labels start empty
 * or hidden, and the methods in HorseDialogValues.cpp fill them through the member pointers set
 * here. Those pointers must be in place before horse data is shown, so initUI runs before
 * getHorseInfo.
 */
#include "config/numberedKey.h"
#include "engine/CCAction.h"
#include "engine/CCLabelBMFont.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "features/horses/CCHorseShowArea.h"
#include "features/horses/HorseDialog.h"
#include "features/horses/Horses.h"
#include "features/horses/HorseSprite.h"
#include "net/messages/character.h"
#include "ui/CCProgress.h"
#include "ui/keepText.h"

// Constructing this object hands over the function that opens the dialog. Nothing here reads the
// object again, but without it the function would not be passed on.
static const Opens<HorseDialog> NAMELESS{[] { HorseDialog::addDialogToScene(); }};

static constexpr ccColor3B StableCaption{250, 251, 193}, StableGreen{106, 255, 49}, StableYellow{242, 255, 2};
// One pattern serves both the loading in OnInit and the list that resourceCheck keeps, so the two
// agree. Effect frames are named after their sheet: those that start with QT162_ need the 162
// here.
static constexpr const char* EffectSheets =
    "Image/Horses/QT{160,161,162,163,164,165,166,168,169,170,171,173,176,178}.plist";

void HorseDialog::OnInit() {
    buildWith({"UI/a/a{777,777_1,777_2,779,780,778_1,778_2,783,546_2,784_1,784_2,784_3}.png",
               "UI/a/a{158,782,785,786,800_1,800_2,801,802,803}.png", "Image/Horses/ZM1001_00.plist", EffectSheets},
              {this, &HorseDialog::resourceCheck},
              [this] { tell(game_str("download.texttext1"), OneLine, 100, [this] { Close(); }); });
}
void HorseDialog::resourceCheck() {
    for (const std::string& sheet : Files::expanded(EffectSheets)) m_sheets.emplace_back(sheet);
    initUI();
    getHorseInfo();
    CCProgress::openProgress();
}

void HorseDialog::initUI() {
    m_panel = addSprite(this, "UI/a/a777.png", {400, 240});
    const float centre = middle(m_panel).x, height = m_panel->getContentSize().height;
    addSprite(m_panel, "UI/a/a777_1.png", {centre, height / 3 - 15});
    addSprite(m_panel, "UI/a/a777_2.png", {centre, 27});
    addLabel(this, game_str("horse.info.text01"), {centre, height - 15}, StableCaption, 23);
    CCSprite* plaque = addSprite(m_panel, "UI/a/a779.png", {70, 415});
    m_stateLabel = addLabel(plaque, game_str("horse.info.text03"), {middle(plaque).x, 10}, {173, 255, 255}, 14);
    m_expRateLabel = addLabel(m_panel, "", {740, 420}, {95, 255, 54}, AlignLeft);
    m_achieveLabel = addLabel(m_panel, "", {740, 400}, {95, 255, 54}, AlignLeft);
    m_inspireLabel = addLabel(m_panel, "", {740, 380}, {95, 255, 54}, AlignLeft);
    m_inspireTimeLabel = addLabel(m_panel, "", {850, 380}, {247, 105, 29}, AlignLeft);
    CCSprite* badge = addSprite(m_panel, "UI/a/a780.png", {70, 370});
    addSpriteFrame(badge, "d1002.png", middle(badge) + CCPoint{20, 0});
    m_levelSprite = addSpriteFrame(badge, "d1001_0.png", middle(badge) - CCPoint{10, 0});
    addBonusRows();
    addSidePanel();
    addStarRow();
    addSpriteFrame(m_panel, "d906.png", {35, 35});
    auto* gold = add(this, make<CCLabelBMFont>("", "fonts/Arial_Yellow.fnt"), {90, 35});
    gold->setScale(0.3f);
    keepText(gold, [] { return to_str(G::charInfo.gold); });
    m_rushesLeftLabel = addLabel(m_panel, "", {550, 130}, StableGreen, 14);
    m_trainingCountLabel = addLabel(m_panel, "", {65, 190}, StableGreen);
    addButtons();
    m_showArea = add(m_panel, make<CCHorseShowArea>(), {560, 30}, 20);
    addLockLayer();
    m_horseSprite = add(m_panel, make<HorseSprite>(), {380, 250});
    m_horseSprite->setScale(1.15f);

    AddCmdIdObserver({S_2_C_HORSE_INFO});
    // From here on update runs on every frame and notices when another horse has been selected.
    scheduleUpdate();
    // A scheduled method first runs after a full interval, so the first tip is shown by hand.
    // Otherwise its place would stay empty for 10 seconds.
    updataTips();
    schedule(&HorseDialog::updataTips, 10);
    schedule(&HorseDialog::updateHorseInspireTime, 1);
}

// Adds the labels for the horse's bonuses. `updateEffectRows` gives them their positions.
void HorseDialog::addBonusRows() {
    addLabel(m_panel, game_str("horse.info.text11"), {70, 325}, StableYellow);
    // The labels of a row start without a position. The names already have text and would pile up
    // in one corner, so they are hidden; the values are still empty.
    for (size_t row = 0; row < m_effectNameLabels.size(); ++row) {
        m_effectNameLabels[row] = addLabel(m_panel, Horses::effectName(row), {}, StableCaption, 14);
        m_effectValueLabels[row] = addLabel(m_panel, "", {}, StableYellow);
        m_effectNameLabels[row]->setVisible(false);
    }
}

void HorseDialog::addSidePanel() {
    CCSprite* frame = addSprite(m_panel, "UI/a/a778_1.png", {690, 250});
    // Both groups share this point, which moves down as they are built. A group takes six rows of
    // 21 and a last step of 21, so the second title lies 147 below the first.
    CCPoint at{middle(frame).x, float(int(frame->getContentSize().height) - 32)};
    const auto addGroup = [&](const char* key, ccColor3B color, std::array<CCLabel*, 6>& values) {
        addLabel(frame, game_str(key), at, color);
        for (size_t row = 0; row < values.size(); ++row) {
            at.y -= 21;
            CCSprite* strip = addSprite(frame, "UI/a/a778_2.png", at);
            addLabel(strip, Horses::attributeName(row), {20, middle(strip).y}, StableCaption);
            values[row] = addLabel(strip, "+0", {90, middle(strip).y}, color);
        }
        at.y -= 21;
    };
    addGroup("horse.info.text12", StableGreen, m_attrLabels);
    addGroup("horse.info.text13", {51, 206, 252}, m_nextAttrLabels);
}

void HorseDialog::addStarRow() {
    CCSprite* frame = addSpriteFrame(m_panel, "d996.png", {320, 100}, Middle, 10);
    for (size_t i = 0; i < m_starSlots.size(); ++i) {
        // Slots stand 30 apart, at x 12, 42, 72 and so on. The lit star is a child of its slot, so
        // hiding a slot hides the star too, whatever the star's own flag says.
        m_starSlots[i] = addSpriteFrame(frame, "d997_1.png", {12 + 30 * float(i), middle(frame).y + 7});
        m_litStars[i] = addSpriteFrame(m_starSlots[i], "d997_2.png", middle(m_starSlots[i]));
        m_starSlots[i]->setVisible(false);
    }
    CCSprite* track = addSpriteFrame(frame, "b50_1.png", {0, -10}, BottomLeft);
    // The bar is anchored at its left edge, so a horizontal scale that grows from 0 to 1 fills it
    // from left to right.
    m_expBar = addSpriteFrame(track, "b50_2.png", {}, BottomLeft, 3);
    m_expBar->setScaleX(0);
    m_expLabel = addLabel(track, "0/0", middle(m_expBar));
    m_expFullLabel = addLabel(track, game_str("horse.info.text52"), middle(m_expBar));
    m_expFullLabel->setVisible(false);
}

void HorseDialog::addButtons() {
    m_menu = add(m_panel, make<MyMenu>(), {}, 10);
    const auto button = [this](Tag tag, Frames frames, const char* key, CCPoint at, ccColor3B color = StableCaption) {
        return addTextBtn(m_menu, {tag, frames, key, at, color, 16});
    };
    button(Help, "c322", "", {765, 450})->setScale(0.8f);
    button(Leave, "c48", "horse.info.text09", {730, 30}, {255, 249, 0});
    m_trainButton = button(Train, "c208", "horse.info.text05", {560, 160});
    m_rushButton = button(Rush, "c333", "horse.info.text47", {560, 100});
    button(Attributes, "c208", "horse.info.text10", {695, 100});
    m_levelUpButton = button(LevelUp, "c208", "horse.info.text07", {80, 90});
    // The caption given here is only a start. updateHorseInfo writes the horse's name into this
    // label, so the Choose button also names the current horse.
    m_nameLabel = getTextBtnLabel(button(Choose, "c335", "horse.info.text10", {350, 30}));
    button(Show, "c62", "horse.info.text94", {625, 30}, {233, 214, 55});
    m_buyPlaceButton = button(BuyPlace, "c295", "", {140, 190});
    m_buyPlaceButton->setScale(0.8f);
    button(Biography, "c208", "horse.info.text45", {80, 140});

    // This button has a menu of its own, because it stays visible while automatic rushes hide the others.
    m_oneKeyButton = addTextBtn(add(m_panel, make<MyMenu>(), {}, 11),
                                {OneKey, "c333", "horse.info.text48", {520, 30}, StableCaption, 16});
    // Checked once, while the dialog is built: VIP level 6 or higher shows the button.
    // updateButtons later changes whether it is enabled, not whether it is visible.
    m_oneKeyButton->setVisible(G::accinfo.vipLevel > 5);
}

void HorseDialog::addLockLayer() {
    constexpr ccColor3B color{105, 234, 239};
    // The layer starts at y 60, so the strip below stays uncovered with its buttons at y 30, such
    // as Leave and Choose. Its order of 128 puts it above the menus at 10 and 11 and the show area
    // at 20.
    m_lockLayer = add(m_panel, make<CCLayerColor>(ccColor4B{128, 128, 128, 120}, 800.f, 480.f), {0, 60}, 128);
    addSprite(m_lockLayer, "UI/a/a786.png", {380, 255});
    addTextBtn(add(m_lockLayer, make<MyMenu>()), {Unlock, "c336", "", {360, 310}});
    addLabel(m_lockLayer, game_str("horse.info.text29"), {280, 260}, color);
    m_unlockLabel = addLabel(m_lockLayer, "", {350, 230}, color);
}

void HorseDialog::updataTips(float) {
    // Picks one of eleven tips, text61 to text71. The label lives for 0.5 + 8 + 0.5 + 0.5 = 9.5
    // seconds and then removes itself, just before the next one is due after 10. A longer wait
    // needs a longer interval in initUI, or two tips overlap.
    const std::string key = numberedKey("horse.info.text%d", 61 + Chance::below(11));
    addLabel(m_panel, game_str(key), {420, 70}, {26, 246, 255})
        ->runAction(Do::sequence(
            {Do::moveTo(0.5f, {370, 70}), Do::wait(8), Do::moveTo(0.5f, {300, 70}), Do::fadeOut(0.5f), Do::remove()}));
}
