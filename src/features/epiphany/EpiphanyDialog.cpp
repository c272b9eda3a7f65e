/*
 * Compares a general with his next form, feeds him, and finally asks the server to turn him into
 * that form. The constructor only looks up data. `build` must run next, because it creates the
 * menu and the tip background that the other methods use. It also requests the general's progress,
 * whose arrival calls `addFoods` in the derived class. Feeding by tap, by holding or automatically
 * ends in `feed`, which sends one piece. The replies come back through `G::epiphanyInfo`, from
 * which `showFoods` redraws the bars and, when no food is missing, reveals the last button.
 */
#include "features/epiphany/EpiphanyDialog.h"

#include <algorithm>
#include <functional>

#include "config/lookups/entries.h"
#include "config/lookups/generals.h"
#include "config/lookups/skills.h"
#include "engine/CCAction.h"
#include "engine/Clock.h"
#include "features/epiphany/CCSecondEpiphqnyDialog.h"
#include "features/epiphany/CCThirdEpiphqnyDialog.h"
#include "features/general_panels/CCSkillInfoDialog.h"
#include "features/general_training/CCGeneralsPanel.h"
#include "features/handbook/CCMaterialExchangeDialog.h"
#include "features/mini_games/CCPlayJarDialog.h"
#include "hud/openers/Entries.h"
#include "state/epiphany.h"
#include "state/ownGeneral.h"
#include "ui/CDialogButtonWidget.h"
#include "ui/disableUntilAnswered.h"
#include "ui/Numbers.h"
#include "ui/tellForceChange.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

namespace {
// `attribute` names the field of the general's row that says how many pieces he needs. `caption`
// is the key of a text, not the text itself.
struct FoodKind {
    const char *attribute, *picture, *caption;
};
// The position in this array is the food's `kind`. The same number indexes `eaten` and `stock` in
// `G::epiphanyInfo` and goes to the server in `feed`, so the order must not change.
constexpr FoodKind FoodKinds[] = {
    {"bun", "d784_1.png", "dialog.epiphqny.text1"},          {"meat", "d784_2.png", "dialog.epiphqny.text2"},
    {"wine", "d784_3.png", "dialog.epiphqny.text3"},         {"pearl", "d784_6.png", "dialog.epiphqny.text11"},
    {"jade", "d784_7.png", "dialog.epiphqny.text12"},        {"censer", "d784_8.png", "dialog.epiphqny.text13"},
    {"amber", "d784_9.png", "dialog.epiphqny.text24"},       {"sapphire", "d784_10.png", "dialog.epiphqny.text25"},
    {"langyaJade", "d784_11.png", "dialog.epiphqny.text26"},
};
// Splits the kinds into 0 to 2, 3 to 5, and 6 to 8. `offerMore` uses the limits to choose where
// more food comes from, and `isFull` to treat the last group differently.
constexpr size_t FirstOfSecondStage = 3, FirstOfThirdStage = 6;
constexpr Frames ActionFrames{"c48_1.png", "c48_2.png", "c47_3.png"};
}  // namespace

// The initializers build on each other: `m_next` needs `m_general`, and `m_isOwned` needs
// `m_next`. They run in the order of declaration in the class, so keep that order there. A general
// without a next form counts as not owned, which leaves out all the buttons for feeding him.
EpiphanyDialog::EpiphanyDialog(uint32_t generalId, bool isOwned, CCGeneralsPanel* column, int quality)
    : m_quality(quality),
      m_generalId(generalId),
      m_general(CCDataTools::getGeneralInfo(int(generalId))),
      m_next(CCDataTools::getGeneralInfo(m_general.number("nextId"))),
      m_isOwned(isOwned && m_next),
      m_column(column) {}

// Layout

void EpiphanyDialog::build(const char* background, const Table& table) {
    CCReourceManager::addSpriteFramesWithFile("Image/Anim/DW1.plist");
    CCReourceManager::addSpriteFramesWithFile("Image/Anim/DW2.plist");
    addSprite(this, background, {400, 240});
    addTextBtn(add(this, make<MyMenuNotPass>(), {}, 10000), {0, "c52", "", {769, 449}},
               {this, &EpiphanyDialog::menuCloseCallback});
    m_portraitFrame = addSpriteFrame(this, "d783.png", {170, 370});
    addPicture(m_portraitFrame, "Image/" + m_general.text("icon"), {.scale = 0.8f});
    // Until this is set, the touch handlers ignore the tips and start no feeding.
    m_menu = add(this, make<MyMenu>(), {}, 4);
    // Must exist before `showTip` runs below, which hides it without checking for null.
    m_tipBack = addSpriteFrame(this, "d679.png", {}, LeftMiddle, 10);
    addTable(table);
    showTip(-1);
    request(Packet_C2S_GeneralEpiphanyInfo{m_generalId}, {S_2_C_GENERAL_EPIPHANY_INFO},
            &EpiphanyDialog::loadGenerEpipInfo);
}
// Rows go down from `table.top`. With `WideTable` the last one lies at 360 - 4 * 33 = 228, beside
// the skill buttons that `addSkill` puts at 223.
void EpiphanyDialog::addTable(const Table& table) {
    // Each row holds a caption, a base attribute and its growth. Without growth, the row uses the
    // two `soldiers` columns instead of the four `values` columns. Without a base either, it shows
    // just the caption.
    static constexpr const char* rows[][3] = {{"general.info.label2", "leader", "leaderIncrease"},
                                              {"general.info.label3", "strength", "strengthIncrease"},
                                              {"general.info.label4", "intellect", "intellectIncrease"},
                                              {"general.info.label5", "soldierNum", nullptr},
                                              {"general.info.label7", nullptr, nullptr}};
    for (size_t i = 0; i < 4; ++i)
        addLabel(this, game_str(i % 2 ? "dialog.epiphqny.text5" : "dialog.epiphqny.text4"),
                 {table.headers[i], table.headerY}, {102, 255, 255}, 18);
    float y = table.top;
    // Compares the values as numbers but shows the configured text, so no digits are lost by
    // formatting. The next form's value turns yellow only if it is higher.
    const auto compare = [&](const char* attribute, float nowX, float thenX) {
        const bool rises = m_next.decimal(attribute) > m_general.decimal(attribute);
        addNumber(this, {nowX, y}, Middle, Leaf)->setString(m_general.text(attribute));
        addNumber(this, {thenX, y}, Middle, rises ? Yellow : Leaf)->setString(m_next.text(attribute));
    };
    for (const auto& [caption, base, growth] : rows) {
        addLabel(this, game_str(caption), {table.captionX, y}, Cream, 18);
        if (growth) {
            compare(base, table.values[0], table.values[2]);
            compare(growth, table.values[1], table.values[3]);
        } else if (base) {
            compare(base, table.soldiers[0], table.soldiers[1]);
        }
        y -= table.step;
    }
    m_tipAreas = table.skillAreas;
    // `false` and `true` serve as the indices 0 and 1 of `m_tips`, which match the numbers that
    // `showTip` takes and the order of `skillAreas`.
    for (const bool isNext : {false, true}) {
        const CCXMLData general = isNext ? m_next : m_general;
        const int skillId = general.number("skillId");
        const CCXMLData skill = CCDataTools::getSkillInfo(skillId);
        // The tip then stays null, and `showTip` shows nothing for that area.
        if (!skill) continue;
        addSkill(general, isNext);
        const std::string text = CCDataTools::getSkillTotalDesByIdAndLvl(skillId, 0, skill.text("tooltip"));
        const CCSize box = m_isFirstStage ? CCSize{} : CCSize{isNext ? 600.f : 550.f, 0};
        m_tips[isNext] = add(this, make<CCLabel>(text, 16.f, box, AlignLeft), {}, 10);
        m_tips[isNext]->setColor(Straw);
    }
}
// The callback copies the id, because `general` is a local variable of the loop in `addTable` and
// is gone when the player presses the button.
void EpiphanyDialog::addSkill(const CCXMLData& general, bool isNext) {
    const auto explain = [id = general.number("ident")] { addToScene(make<CCSkillInfoDialog>(nullptr, id), 100); };
    CCMenuItem* button = addTextBtn(m_menu, {0, "c53", "", {isNext ? 700.f : 550.f, 223}}, explain);
    getTextBtnLabel(button)->setString(CCDataTools::getSkillInfo(general.number("skillId")).text("name"));
}
// Fits the background to the text. A wrapped label can be wider than a short text in it, so the
// text is measured again without a box, and the smaller width counts. For a label 550 wide, a text
// of 300 gives a background of 310, and a text of 900 gives 560.
void EpiphanyDialog::placeTip(CCLabel* tip, CCSprite* back) {
    const float oneLine = make<CCLabel>(tip->getString(), 16.f)->getContentSize().width;
    back->setPosition(178, 100);
    back->setScaleX((std::min(oneLine, tip->getContentSize().width) + 10) / back->getContentSize().width);
    tip->setAnchorPoint(LeftMiddle);
    tip->setPosition(184, 100);
}

// Must be called after `build`, which creates `m_menu`. The bar is anchored near its left edge, so
// that scaling it in `showFoods` makes it grow to the right.
void EpiphanyDialog::addFood(size_t kind, const char* back, const char* fill, CCPoint bar, float buttonX) {
    CCSprite* plate = addSpriteFrame(this, back, bar);
    Food food{kind, m_general.number(FoodKinds[kind].attribute),
              addSpriteFrame(plate, fill, {3, middle(plate).y}, {0.012f, 0.5f}),
              addNumber(plate, middle(plate) - CCPoint{10, 0}, Middle, Cream), nullptr};
    if (m_isOwned) {
        // Captures the index that this food is about to get in `m_foods`, not its address. The
        // vector may move its elements when the next food is added.
        food.button = addTextBtn(m_menu, {0, "c243", "", {buttonX, 130}},
                                 [this, index = m_foods.size()] { menuEatCallback(index); });
        addSpriteFrame(food.button, FoodKinds[kind].picture, middle(food.button) + CCPoint{0, 10});
        addLabel(food.button, game_str(FoodKinds[kind].caption), {middle(food.button).x, 20}, Straw);
    }
    m_foods.push_back(food);
}
// Only creates the label. `showFoods` writes the number into it.
void EpiphanyDialog::addStock(size_t kind, CCPoint at) {
    m_stocks.emplace_back(kind, addNumber(this, at, LeftMiddle, {104, 255, 0}));
}
// The last button exists only for an owned general, so code that uses `m_itemDunWu` must check
// `m_isOwned` first. It stays hidden until `showReady`.
void EpiphanyDialog::addActions(const char* hint, CCPoint hintAt, float advanceX) {
    if (!m_isOwned) return;
    addLabel(this, game_str(hint), hintAt, Straw);
    m_itemDunWu = addTextBtn(m_menu, {0, ActionFrames, "dialog.epiphqny.text9", {advanceX, 130}},
                             {this, &EpiphanyDialog::menuDunWuCallback});
    m_itemDunWu->setVisible(false);
    addTextBtn(m_menu, {0, ActionFrames, "dialog.epiphqny.text28", {65, 350}}, [this] {
        CCMaterialExchangeDialog::addDialogToScene();
        removeFromParent();
    });
}
// `m_autoLabel` stays null for a general who isn't owned. `setAutomatic` may rely on it, because
// it is reached only through the button created here.
void EpiphanyDialog::addAutomaticAndSwitch() {
    if (m_isOwned)
        m_autoLabel = getTextBtnLabel(addTextBtn(m_menu, {0, ActionFrames, "dialog.epiphqny.text18", {330, 350}},
                                                 {this, &EpiphanyDialog::autoEpiphqny}));
    const auto [stage, color] = m_quality == 2   ? std::pair{"dialog.epiphqny.text16", Green}
                                : m_quality == 3 ? std::pair{"dialog.epiphqny.text23", Red}
                                                 : std::pair{"dialog.epiphqny.text17", ccColor3B{0, 0, 255}};
    addTextBtn(m_menu, {0, "c204", stage, {330, 400}, color}, {this, &EpiphanyDialog::changeEpiphqnyType});
}

// Progress

int EpiphanyDialog::Food::eaten() const { return G::epiphanyInfo.eaten[kind]; }
int EpiphanyDialog::Food::stock() const { return G::epiphanyInfo.stock[kind]; }
// Counts the pieces that were sent but don't show in the stock yet. With a stock of 10, three
// requests lower `stockToBe` to 7, so 3 are under way. When the first reply brings the stock to 9,
// 2 remain. After `SecondsUntilLost` without a new request the rest counts as lost, so that
// feeding can go on. The initial `sentAt` gives a new food 0 in the same way, although its
// `stockToBe` is 0.
int EpiphanyDialog::Food::underWay() const {
    return Clock::steady() - sentAt < SecondsUntilLost ? std::max(stock() - stockToBe, 0) : 0;
}
// Food that the server hasn't confirmed yet counts as eaten. Otherwise the game would send more than the general needs.
bool EpiphanyDialog::Food::isWanted() const { return eaten() + underWay() < needed && stock() > underWay(); }
// True if the general needs no more of this food. In CCThirdEpiphqnyDialog, this is false for a food that he doesn't
// need at all.
bool EpiphanyDialog::isFull(const Food& food) const {
    return food.eaten() >= food.needed && (food.needed > 0 || food.kind < FirstOfThirdStage);
}
// An empty list counts as full. So `autoEpiphqny` does nothing while the foods haven't been added.
bool EpiphanyDialog::areAllFull() const {
    return std::ranges::all_of(m_foods, [&](const Food& food) { return isFull(food); });
}

// Runs until a reply fits this general, and then adds the foods once. Later replies only refresh
// them.
void EpiphanyDialog::loadGenerEpipInfo() {
    if (G::epiphanyInfo.generalId != m_generalId)  // a late reply about another general
        return await({S_2_C_GENERAL_EPIPHANY_INFO}, &EpiphanyDialog::loadGenerEpipInfo, Quietly);
    addFoods();
    showFoods();
    // Waiting for these replies must not begin before `addFoods`. With an empty list, `areAllFull`
    // is true, and `showFoods` would present an owned general as ready.
    await({S_2_C_GENERAL_EAT_FOOD}, &EpiphanyDialog::showFoods, EachTime);
}
void EpiphanyDialog::showFoods() {
    for (const Food& food : m_foods) {
        // A food that isn't needed gets a full bar, which also avoids a division by zero. For 3 of
        // 4 pieces the scale is 0.75, and a surplus is cut off at 1.
        food.fill->setScaleX(food.needed > 0 ? std::clamp(float(food.eaten()) / float(food.needed), 0.f, 1.f) : 1);
        food.amount->setString(outOf(food.eaten(), food.needed));
        if (food.button) food.button->setVisible(!isFull(food));
    }
    for (const auto& [kind, label] : m_stocks) label->setString(to_str(G::epiphanyInfo.stock[kind]));
    // The visible button marks that `showReady` has run. Without this check, further replies would
    // stack more animations on the same nodes.
    if (m_isOwned && areAllFull() && !m_itemDunWu->isVisible()) showReady();
}
void EpiphanyDialog::showReady() {
    m_itemDunWu->setVisible(true);
    const auto glow = [](CCNode* node, int frames, const char* prefix) {
        // Skips the glow if there is no animation. The button works without it.
        if (CCAnimation* animation = CDialogButtonWidget::createAnimal(frames, prefix))
            add(node, make<CCSprite>(), middle(node))->runAction(Do::forever(Do::animate(animation, 1.5f)));
    };
    glow(m_portraitFrame, 20, "DW1_");
    glow(m_itemDunWu, 13, "DW2_");
}

// Touches: the descriptions of the skills, and feeding by hand

bool EpiphanyDialog::ccTouchBegan(CCTouch* touch) {
    if (!m_menu) return true;
    const CCPoint at = convertToNodeSpace(touch->getLocation());
    showTip(m_tipAreas[0].contains(at) ? 0 : m_tipAreas[1].contains(at) ? 1 : -1);
    // Must be reset for each touch. Otherwise a tap after a long press would be ignored by
    // `menuEatCallback`.
    m_hasHeld = false;
    if (!m_isAuto) schedule(&EpiphanyDialog::eatingFood);
    return true;
}
void EpiphanyDialog::ccTouchEnded(CCTouch*) {
    if (m_menu) showTip(-1);
    unschedule(&EpiphanyDialog::eatingFood);
}
// Hides the background first, so that it stays hidden for -1 and for a form without a skill.
void EpiphanyDialog::showTip(int which) {
    m_tipBack->setVisible(false);
    for (int i = 0; i < 2; ++i) {
        CCLabel* tip = m_tips[size_t(i)];
        if (tip) tip->setVisible(i == which);
        if (!tip || i != which) continue;
        m_tipBack->setVisible(true);
        placeTip(tip, m_tipBack);
    }
}
// Feeds only for a tap so short that `eatingFood` hasn't noticed it. Otherwise the touch has
// already fed the general, and releasing the button would feed him once more.
void EpiphanyDialog::menuEatCallback(size_t index) {
    if (m_isAuto) return refuse("dialog.epiphqny.text20");
    if (!m_hasHeld) eatFood(m_foods[index], false);
}
// Finds the held food by its pressed button and feeds it until the finger lifts, the food is full
// or the stock runs out. Since `eatFood` waits for the previous piece, holding sends one piece at
// a time.
void EpiphanyDialog::eatingFood(float) {
    const auto held =
        std::ranges::find_if(m_foods, [](const Food& food) { return food.button && food.button->isSelected(); });
    m_hasHeld |= held != m_foods.end();
    if (held == m_foods.end() || !eatFood(*held, true)) unschedule(&EpiphanyDialog::eatingFood);
}
// Feeds one piece, unless the previous one is still under way. Returns false if `isFull` is true, or if the food has
// run out.
bool EpiphanyDialog::eatFood(Food& food, bool isHeld) {
    // Checked before the stock, so that a general who needs no more isn't offered more food.
    if (isFull(food)) return false;
    if (food.stock() <= 0) return offerMore(food.kind, isHeld), false;
    if (food.underWay() == 0) feed(food);
    return true;
}
void EpiphanyDialog::feed(Food& food) {
    // Must come before `sentAt` is renewed, because `underWay` depends on it. With a stock of 10
    // and nothing under way this gives 9, and for the next piece 10 - 1 - 1 = 8. With the new time
    // already set, a first piece would count the whole stock as under way.
    food.stockToBe = food.stock() - food.underWay() - 1;
    food.sentAt = Clock::steady();
    send(Packet_C2S_GeneralEatFood{m_generalId, uint32_t(food.kind)});
}
// Offers to fetch food where its kind comes from. Kinds 3 to 5 lead to the ancient city and need
// level 140, the others lead to the jar game and need level 21.
void EpiphanyDialog::offerMore(size_t kind, bool isHeld) {
    const bool isFromRuins = kind >= FirstOfSecondStage && kind < FirstOfThirdStage;
    CCOKDialog* box = ask([this, isFromRuins] {
        // Checked when the player agrees, not when the box opens. If his level is too low, this
        // dialog stays open.
        if (G::mainLevel() < (isFromRuins ? 140 : 21))
            return tell(game_str(isFromRuins ? "targettask.tips140" : "targettask.tips20"), OneLine, 100);
        if (isFromRuins) return Openers::enterAncientCity(*this, [this] { removeFromParent(); });
        addToScene(make<CCPlayJarDialog>(), 60);
        removeFromParent();
    });
    const std::string text = game_str(isFromRuins ? "dialog.epiphqny.text14" : "dialog.epiphqny.text7");
    isHeld && !m_isFirstStage ? box->setStr1(text) : box->setStr(text);
}

// Feeding generals automatically

void EpiphanyDialog::autoEpiphqny() {
    // Stopping needs no confirmation, but starting does.
    if (m_isAuto) return setAutomatic(false);
    if (areAllFull()) return;
    ask([this] { setAutomatic(true); }, 2048)->setStr(game_str("dialog.epiphqny.text22", m_general.text("name")));
}
void EpiphanyDialog::setAutomatic(bool runs) {
    m_isAuto = runs;
    // Lets each run begin with the first food again.
    m_nextFood = 0;
    m_autoLabel->setString(game_str(runs ? "dialog.epiphqny.text19" : "dialog.epiphqny.text18"));
    runs ? schedule(&EpiphanyDialog::eatAutomatically) : unschedule(&EpiphanyDialog::eatAutomatically);
}
// Sends the next piece before the server has answered the previous one. Otherwise it would take long to feed a general
// who needs many pieces.
void EpiphanyDialog::eatAutomatically(float) {
    // Nothing left to send has three causes. If all is eaten, the run ends. If pieces are under
    // way, it waits, since a lost one makes its food wanted again. Otherwise the stock has run
    // out, and the player is told. For example, with 5 needed, 3 eaten and 2 under way, the food
    // is not wanted, but the run goes on.
    if (std::ranges::none_of(m_foods, &Food::isWanted)) {
        if (areAllFull()) return setAutomatic(false);
        if (std::ranges::any_of(m_foods, &Food::underWay)) return;
        refuse("dialog.epiphqny.text21");
        return setAutomatic(false);
    }
    // Starts behind the food that was fed last, so that the foods take turns.
    const auto food = std::find_if(m_foods.begin() + long(m_nextFood), m_foods.end(), std::mem_fn(&Food::isWanted));
    // The next start is never beyond the end of `m_foods`. With three foods, feeding index 2 gives
    // 3, which is the end. The next call then finds nothing, sends nothing and goes back to 0.
    m_nextFood = food == m_foods.end() ? 0 : size_t(food - m_foods.begin() + 1) % FirstOfThirdStage;
    if (food != m_foods.end()) feed(*food);
}

// The general's other forms

void EpiphanyDialog::menuDunWuCallback() {
    request(Packet_C2S_GeneralEpiphany{m_generalId}, {S_2_C_GENERAL_EPIPHANY}, &EpiphanyDialog::waitDunWuRes);
    // Keeps the player from sending the request twice.
    disableUntilAnswered(m_itemDunWu, S_2_C_GENERAL_EPIPHANY);
    if (m_column && !m_isFirstStage) tellForceChange();
}
void EpiphanyDialog::waitDunWuRes() {
    toast(game_str("dialog.epiphqny.text15"));
    removeFromParent();
}

// Opens the dialog for another form of the same general. Below quality 3, this is his next form. If no other form
// follows that one, nothing happens. At quality 3, it is the form whose dialog the player opened first.
void EpiphanyDialog::changeEpiphqnyType() {
    CCXMLData other;
    if (m_quality <= 2) {
        // Checks that the next form has a next form itself. Otherwise the new dialog would have
        // nothing to compare it with.
        if (m_next.number("nextId") > 0) other = m_next;
    } else if (G::curEpiphqnyQualityType == 1 || G::curEpiphqnyQualityType == 2) {
        // Takes one lookup for type 2 and two for type 1, where the second starts from the result
        // of the first. For other types `other` stays empty, and the dialog remains.
        other = CCDataTools::getGeneralInfoExt(int(m_generalId));
        if (other && G::curEpiphqnyQualityType == 1) other = CCDataTools::getGeneralInfoExt(other.number("ident"));
    }
    if (!other) return;
    const auto id = uint32_t(other.number("ident"));
    const int quality = other.number("qualityType");
    // The player may own this form but not the other one, so ownership is looked up again.
    const bool isOwned = isHired(id);
    if (m_quality <= 2 && quality == 3)
        addToScene(make<CCThirdEpiphqnyDialog>(id, isOwned, m_column.get(), quality), 60);
    else
        addToScene(make<CCSecondEpiphqnyDialog>(id, isOwned, m_column.get(), quality), 60);
    // Comes last, because the lines above still read members of this dialog.
    removeFromParent();
}
