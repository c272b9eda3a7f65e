/*
 * Smelts iron and gold, sells them for silver and sells further attempts for gold. Loading fills
 * `G::s_loadSmeltInfo`, from which the dialog shows quality, progress, attempts and pieces. Clicks
 * only send requests; the handlers that `build` registers update the display when a reply arrives,
 * whoever caused it. Loading, smelting, buying and selling exclude one another through `isBusy`.
 * The functions in `Smeltery` estimate the silver for a sale from the buildings, the quality, the
 * levy and a master's skill.
 */
#include "features/economy/CSmeltingDialog.h"

#include <algorithm>

#include "app/AnimationMaker.h"
#include "engine/CCAction.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "state/city.h"
#include "state/general_growth.h"
#include "state/production.h"
#include "ui/CCOKDialog.h"
#include "ui/CheckBox.h"
#include "ui/Numbers.h"
#include "web/CCReourceManager.h"

using namespace Protocol;

static const DialogTab<CSmeltingDialog> NAMELESS{Tab::Smelting};

namespace Smeltery {

using Metal = Packet_S2C_LoadSmeltInfo::Metal;

// Each point of the skill adds one percent: 50 points give 1.5. Without the skill the factor is 1.
static float masterBonus() {
    constexpr int skillOfSales = 23;
    for (const auto& skill : G::s_loadMasterInfo.skills)
        if (skill.skillId == skillOfSales) return float(skill.points) * 0.01f + 1;
    return 1;
}
// A yield of 1500 leaves the price unchanged, and 750 halves it.
static float levyRate() { return float(G::collectionInfo.yield) / 1500; }
// Returns the silver for one piece of metal, before `levyRate` and `masterBonus` are applied. Gold has the price of
// iron with quality 200.
static double baseValue(Metal metal) {
    // Each level of the smeltery adds 0.1 percent, so level 50 gives 1.05.
    const float ofSmeltery = float(G::buildingLevel(Building::Smeltery)) / 1000 + 1;
    // Each level of the forge adds 0.45 percent. Without a forge the factor is 1.0045, the same as
    // for level 1.
    const double ofForge = G::buildings[Building::Forge] ? G::buildingLevel(Building::Forge) * 0.45 / 100 + 1 : 1.0045;
    // 101 is the quality factor of iron at quality 200: 200 * 0.5 + 1.
    if (metal == Metal::Gold) return ofSmeltery * 1300 * 101 * float(ofForge);
    return double(ofSmeltery) * 1300 * (float(G::s_loadSmeltInfo.quality) * 0.5f + 1) * ofForge;
}
// Drops the fraction. The limits keep the value inside the range of `int64_t`, since converting a
// larger double would be undefined.
static int64_t whole(double silver) { return int64_t(std::clamp(silver, -1e18, 1e18)); }
// The fraction is dropped after each step, so the order of the steps affects the result. For
// example, 3 pieces of iron at 1000.6 give 3001, a levy rate of 0.5 makes this 1500, and a bonus
// of 1.5 makes it 2250.
static int64_t proceeds(Metal metal) {
    const int32_t pieces = G::s_loadSmeltInfo.pieces(metal);
    // Gold is multiplied as float and iron as double. Large amounts of gold are thus rounded to
    // about seven digits.
    const double all = metal == Metal::Gold ? float(pieces) * float(baseValue(metal)) : pieces * baseValue(metal);
    const int64_t silver = whole(double(whole(all)) * levyRate());
    const float bonus = masterBonus();
    // Without a bonus the amount skips the conversion to float, which could change whole numbers
    // above 16,777,216.
    return bonus == 1 ? silver : whole(float(silver) * bonus);
}

}  // namespace Smeltery

CSmeltingDialog::CSmeltingDialog() {
    buildWith({"UI/a/a580.png", "UI/a/a581.png", "UI/a/YL0{1-5}.png", "Image/smeltingAnimal.plist",
               "Image/smeltingAnimal.pvr.ccz"},
              {this, &CSmeltingDialog::build}, [] {});
}
void CSmeltingDialog::build() {
    // The sheet is taken into use here and not in the constructor, because its files are among
    // those passed to `buildWith`. `m_sheet` is optional for this reason.
    m_sheet.emplace("Image/smeltingAnimal.plist");
    m_back = addSprite(this, "UI/a/a580.png", {400, 240}, Middle, 1);
    m_qualityLabel = addLabel(m_back, "", {200, 120}, Lime, 18);
    CCSprite* track = addSpriteFrame(m_back, "b31.png", {180, 90});
    m_bar = addSpriteFrame(track, "b31_1.png", {29, middle(track).y}, {0.012f, 0.5f});
    m_bar->setScale(0, 1);
    m_progressLabel = addLabel(track, "", middle(track), White, 18);

    auto* menu = add(m_back, make<MyMenuNotPass>(), {}, 2);
    const auto addLine = [&](const std::string& text, float y) {
        return addMultiLineLabel(m_back, text, {300, 20}, {640, y}, Sand, AlignLeft, 18);
    };
    const auto addOption = [&](Tag tag, const char* key, float y) {
        addLine(game_str(key), y);
        CCMenuItem* box = addCheckBox(*this, menu, {tag, {"c206_1.png", "c206_1.png"}, "", {465, y}});
        box->setScale(0.7f);
        return box;
    };
    m_critBox = addOption(CritOption, "dialog.smelting.text3", 405);
    m_goldBox = addOption(GoldOption, "dialog.smelting.text4", 370);
    addTextBtn(menu, {Smelt, "c296", "dialog.smelting.text9", {460, 310}, Amber, 24});
    m_timesLabel = addLabel(m_back, "", {570, 310}, Sand, 22);
    m_buyButton = addTextBtn(menu, {Buy, "c295", "", {724, 305}});
    const auto addSale = [&](Tag tag, float y) {
        return addTextBtn(menu,
                          {tag, {"c48_1.png", "c48_2.png", "c48_2.png"}, "dialog.smelting.text8", {705, y}, Straw, 20});
    };
    // The picture for gold stays the same. `showAll` replaces the one for iron according to its
    // grade.
    m_rows[Metal::Gold] = {addSprite(m_back, "UI/a/YL05.png", {440, 197}, Middle, 3), addLine("", 213),
                           addLine("", 187), addSale(SellGold, 200)};
    m_rows[Metal::Iron] = {addSprite(m_back, "UI/a/YL02.png", {440, 112}, Middle, 3), addLine("", 133),
                           addLine("", 103), addSale(SellIron, 110)};
    for (const Row& row : m_rows) row.picture->setScale(0.7f);
    CCSprite* strip = addSprite(m_back, "UI/a/a581.png", {400, 40}, Middle, 100);
    addLabel(strip, game_str("dialog.smelting.text11"), middle(strip), Red, 18);

    // These messages may also answer a request from elsewhere, for example when the assistant smelts.
    await(
        {S_2_C_SMELT_SELECT_CRIT}, [this] { tick(m_critBox, G::s_smeltSelectCrit.critOn); }, EachTime);
    await(
        {S_2_C_SMELT_SELECT_GOLD}, [this] { tick(m_goldBox, G::s_smeltSelectGold.goldOn); }, EachTime);
    await({S_2_C_SMELT_BUY_TIMES}, &CSmeltingDialog::showTimesLeft, EachTime);
    await({S_2_C_DO_SMELT}, &CSmeltingDialog::smelted, EachTime);
    await({S_2_C_SELL_SMELT}, &CSmeltingDialog::sold, EachTime);
    // Comes last, so that the labels, boxes and rows exist when `loaded` fills them.
    load();
}
void CSmeltingDialog::load() {
    request(Packet_C2S_LoadSmeltInfo(), {S_2_C_LOAD_SMELT_INFO}, &CSmeltingDialog::loaded, EachTime);
}

void CSmeltingDialog::showAll() {
    const auto& state = G::s_loadSmeltInfo;
    m_qualityLabel->setString(game_str("dialog.smelting.text10", state.quality));
    // Every 50 points of quality raise the grade by one, from 1 up to 5. Quality 49 gives 1, 120
    // gives 3, and 200 or more gives 5.
    const int grade = std::clamp(state.quality / 50, 0, 4) + 1;
    // Stores the new grade and changes the picture only if it differs. As `m_grade` starts at 0,
    // the first call sets the picture, and from then on `OnClick` knows that the data has arrived.
    if (std::exchange(m_grade, grade) != grade)
        CCReourceManager::spriteChangeFile(m_rows[Metal::Iron].picture, "UI/a/YL0" + to_str(grade) + ".png");
    // The next step of quality needs twice the current quality as progress: at quality 60, a
    // progress of 30 out of 120 fills a quarter of the bar.
    const int64_t needed = 2 * int64_t(state.quality);
    const float share = needed > 0 ? std::clamp(float(state.progress) / float(needed), 0.f, 1.f) : 0;
    // A full bar is 253 points wide, whatever the width of its picture. With a share of 0.5 and a
    // picture 10 points wide, the scale is 12.65. The lower limit of 1 prevents a division by
    // zero.
    m_bar->setScale(share * 253 / std::max(1.f, m_bar->getContentSize().width), 1);
    m_progressLabel->setString(outOf(state.progress, needed));
    showTimesLeft();
    for (const Metal metal : {Metal::Iron, Metal::Gold}) showMetal(metal);
}
void CSmeltingDialog::showTimesLeft() {
    m_timesLabel->setString(game_str("dialog.smelting.text2", G::s_loadSmeltInfo.leftTimes));
    show(m_buyButton, G::s_loadSmeltInfo.leftTimes <= 0);
}
void CSmeltingDialog::showMetal(Metal metal) {
    static constexpr const char* byGrade[] = {"dialog.smelting.text7", "dialog.smelting.text18",
                                              "dialog.smelting.text19", "dialog.smelting.text20",
                                              "dialog.smelting.text5"};
    const int32_t pieces = G::s_loadSmeltInfo.pieces(metal);
    const Row& row = m_rows[metal];
    // Gold uses the last text, and iron uses the text of its grade, so grade 3 reads `byGrade[2]`.
    // At grade 0 the label is left alone, because the index would be -1.
    if (const int grade = metal == Metal::Gold ? 5 : m_grade)
        row.count->setString(game_str(byGrade[grade - 1], pieces));
    row.value->setString(game_str("dialog.smelting.text6", Smeltery::proceeds(metal)));
    row.sell->setEnabled(pieces != 0);
}

void CSmeltingDialog::OnClick(int tag) {
    if (m_grade == 0) return load();  // ask again, in case the first reply got lost
    switch (tag) {
        // The click does not change the box. The handler registered in `build` sets it to the
        // state in the reply.
        case CritOption: return request(Packet_C2S_SmeltSelectCrit(), {S_2_C_SMELT_SELECT_CRIT});
        case GoldOption: return request(Packet_C2S_SmeltSelectGold(), {S_2_C_SMELT_SELECT_GOLD});
        // Without attempts left, the smelt button opens the same question as the buy button.
        case Smelt: return G::s_loadSmeltInfo.leftTimes > 0 ? act(Packet_C2S_DoSmelt(), S_2_C_DO_SMELT) : offerSmelt();
        case Buy: return offerSmelt();
        case SellGold: return offerSale(Metal::Gold);
        case SellIron: return offerSale(Metal::Iron);
    }
}
bool CSmeltingDialog::isBusy() const {
    return isAsking(S_2_C_LOAD_SMELT_INFO, S_2_C_DO_SMELT, S_2_C_SMELT_BUY_TIMES, S_2_C_SELL_SMELT);
}
void CSmeltingDialog::loaded() {
    tick(m_critBox, G::s_loadSmeltInfo.critOn);
    tick(m_goldBox, G::s_loadSmeltInfo.goldOn);
    showAll();
}
void CSmeltingDialog::smelted() {
    if (G::s_doSmelt.result == 0) return refuse("rider.label.goldNotEnough");
    const int64_t gain = G::s_smeltGain;
    // Only gains from 1 to 3 have an animation. For others the new numbers are shown immediately.
    if (gain < 1 || gain > 3) return showAll();

    // An earlier animation may still be running. Its final `showAll` can be dropped, as the new
    // animation ends with one too.
    discard(m_animation);
    const std::string prefix = "QT105_" + to_str(gain) + "_";
    m_animation = addSpriteFrame(m_back, prefix + "01.png", middle(m_back) - CCPoint{200, 0}, Middle, 4096);
    CCAnimation* frames = AnimationMaker::getAnimationByFrame(prefix, "smeltingAnimal.plist", 19, 0.05f);
    // The numbers change only when the animation has finished, so they do not give away the result
    // early.
    m_animation->runAction(Do::sequence({Do::animate(frames), Do::call([this] { showAll(); }), Do::remove()}));
}

void CSmeltingDialog::offerSmelt() {
    if (isBusy()) return;
    // A function, because the price is needed when the question opens, while it is open, and when
    // the player agrees. The discount or the base price may change in between.
    const auto price = [] { return G::s_getDiscountedValue(Discount::Smelting, G::s_loadSmeltInfo.buyPrice); };
    const auto buy = [this, price] {
        if (price() > int64_t(G::charInfo.gold)) return refuse("rider.label.goldNotEnough");
        act(Packet_C2S_SmeltBuy_Times(), S_2_C_SMELT_BUY_TIMES);
    };
    askOnce(CostNotice::Smelting, buy, {.z = 100031, .checkBox = "wifeandson.nonoitce222"})
        ->costNotice1("dialog.smelting.text13", price(), 1)
        ->whilePriced(price, {this, &CSmeltingDialog::offerSmelt});
}
void CSmeltingDialog::offerSale(Metal metal) {
    if (isBusy()) return;
    const bool isGold = metal == Metal::Gold;
    // `act` tests `isBusy` again when the player agrees, because another request may have started
    // while the question was open.
    ask([this, isGold] { act(Packet_C2S_SellSmelt{isGold}, S_2_C_SELL_SMELT); }, 2048)
        ->setStr1(game_str(isGold ? "dialog.smelting.text14" : "dialog.smelting.text15", Smeltery::proceeds(metal)));
}
void CSmeltingDialog::sold() {
    toast(game_str("dialog.smelting.text16", G::s_sellSmelt.money), Red);
    // A sale changes only one metal, so only its row is updated.
    showMetal(G::s_sellSmelt.isGold ? Metal::Gold : Metal::Iron);
}
