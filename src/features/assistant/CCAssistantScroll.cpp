#include "features/assistant/CCAssistantScroll.h"

#include <algorithm>

#include "config/lookups/worldMap.h"
#include "features/assistant/AssistantChoices.h"
#include "features/city/Draft.h"
#include "features/city/Levy.h"
#include "net/messages/character.h"
#include "net/messages/nation.h"
#include "net/messages/world.h"
#include "state/assistant.h"
#include "state/city.h"
#include "state/city_life.h"
#include "state/economy.h"
#include "state/legion.h"
#include "state/nation_politics.h"
#include "state/patrol.h"
#include "state/PlayerQueries.h"
#include "state/production.h"
#include "state/rewards.h"
#include "state/sea_trade.h"
#include "ui/CheckBox.h"
#include "ui/Numbers.h"

using namespace Assistant;
using namespace Protocol;

static constexpr ccColor3B CounterColor{51, 255, 204};
static constexpr Frames PlainChoice{"c204_1.png", "c204_1.png"};
static constexpr int ChoiceOrder = 56, UnitsPerHold = 10;

enum ListedValue { ListedGoods, ListedCrit, ListedPort = 3, ListedDevelopmentCost = 30 };
static void listValue(ListedValue entry, int value) {
    if (size_t(entry) < G::s_tempVec2.size()) G::s_tempVec2[entry] = to_str(value);
}

// Layout

CCSize CCAssistantScroll::OnInit() {
    G::assistantSetting_sendData_Temp = G::assistantSetting_sendData;
    G::harvest.result = 0;
    const int level = G::mainLevel();
    const bool hasSea = level >= SeaFrom;
    const float trade = hasSea ? 283 : 0, legion = isInLegion() ? 110 : 0, repair = hasSea ? 110 : 0;
    const float height = (hasSea ? 1112 : 827) + legion + repair + 497;
    m_rowPitch = float(int(makeSprite("d828.png")->getContentSize().height) + 3);
    const float belowLevy = height - makeSprite("d829.png")->getContentSize().height, base = m_rowPitch - 108 - 56;

    addLevyRow(belowLevy);
    addDailyRows(belowLevy);
    addWorkshopRow(base + 768 + trade + legion + repair);
    addSalaryRow(base + 659 + legion + repair);
    if (hasSea) addSeaTradeRow(base + 766 + legion + repair);
    if (isInLegion()) addDonationRow(base + 659 + repair);
    if (hasSea) addShipRepairRow(base + 659);
    if (level >= SmeltingFrom) addSmeltingRow(base + 494);
    addDevelopmentRow(base + 329);
    addCaravanRow(base + 219);
    addDrawRow(base + 54);

    showCounters();
    schedule(&CCAssistantScroll::scheduleCollection, 0.5f);
    return {442, height};
}

void CCAssistantScroll::addLevyRow(float y) {
    const Row row = addPlateFor(Assistant::Levy, "d829.png", y);
    addTitle(row, "assistant.levy1");
    addPlate(row.plate, "UI/a/a222.png", {142, 88}, game_str("assistant.levy2"), White);
    m_levyModeLabel = addChoice(row, PlainChoice, {247, 88}, [this] {
        edited(Assistant::Levy);
        working.set(Assistant::Levy, EventAnswer, !working.option(Assistant::Levy, EventAnswer));
        showLevyAnswer();
    });
    showLevyAnswer();
    addIcon(row, "jz001_1.png", 0.22f);
    addCounter(row);
    addSwitch(row, {251, 25});
}

void CCAssistantScroll::addDailyRows(float y) {
    const struct {
        Chore chore;
        const char *title, *icon;
        float scale;
    } chores[] = {{Harvest, "assistant.farm.harvest", "jz017_1.png", 0.3f},
                  {Assistant::Draft, "assistant.free.draft", "jz004_1.png", 0.35f},
                  {Patrol, "assistant.resident.patrol", "jz006_1.png", 0.45f}};
    for (const auto& one : chores) {
        const Row row = addPlateFor(one.chore, "d828.png", y -= m_rowPitch);
        addTitle(row, one.title);
        addIcon(row, one.icon, one.scale);
        addCounter(row);
        addSwitch(row, {251, 25});
        if (one.chore != Assistant::Draft) continue;
        working.stated(Assistant::Draft, AlsoForFood);
        addOption(row, AlsoForFood, {40, 67});
        addLabel(row.plate, game_str("assistant.fooddraft"), {127, 67}, White, 18);
    }
}

void CCAssistantScroll::addWorkshopRow(float y) {
    const Row row = addPlateFor(Workshop, "d830.png", y);
    addTitle(row, "assistant.workshop.produce", {56, 130});
    m_critBoxes[0] = addBox(row, {31, 85}, 1, [this] { chooseCrit(1); });
    m_critBoxes[1] = addBox(row, {166, 86}, 1, [this] { chooseCrit(2); });
    addLabel(row.plate, game_str("assistant.knocking1"), {98, 84}, White, 18);
    addLabel(row.plate, game_str("assistant.knocking2"), {251, 84}, White, 18);
    addIcon(row, "jz016_1.png", 0.4f);
    addCounter(row);
    addSwitch(row, {250, 24});
    listValue(ListedGoods, 3);
    showCrit(G::workShopInfo.crit);
}

void CCAssistantScroll::addSalaryRow(float y) {
    const Row row = addPlateFor(Salary, "d828.png", y);
    addTitle(row, "assistant.get.salary");
    addIcon(row, "jz001_1.png", 0.22f);
    addCounter(row);
    addSwitch(row);
    addOption(row, OfRank, {20, 67});
    addLabel(row.plate, game_str("assistant.prestige"), {87, 67}, White, 18);
    if (!mayTakeOfficeSalary()) return;
    addOption(row, OfOffice, {180, 67});
    addLabel(row.plate, game_str("assistant.politics"), {249, 67}, White, 18);
}

void CCAssistantScroll::addSeaTradeRow(float y) {
    const Row row = addPlateFor(SeaTrade, "d831.png", y);
    addTitle(row, "assistant.sail.trade", {53, 254});
    addIcon(row, "UI/a/jzomsketshu.png", 0.3f, {370, 204});
    addCounter(row);
    addSwitch(row, {250, 24});
    if (!working.hasCargo()) working.setCargo({{{0, 10}, {0, 10}, {0, 10}, {0, 10}}});
    for (size_t slot = 0; slot < m_goodsNameLabels.size(); ++slot) addHold(row, slot);
    addLabel(row.plate, game_str("assistant.sail.port"), {366, 132}, Straw, 18);
    if (G::s_tempVec2.size() <= ListedPort || G::s_tempVec2[ListedPort].empty()) listValue(ListedPort, 0);
    working.stated(SeaTrade, WithWind);
    addOption(row, WithWind, {333, 24}, 1);
    addLabel(row.plate, game_str("assistant.sail.wind"), {392, 24}, Straw, 18);
}
void CCAssistantScroll::addHold(const Row& row, size_t slot) {
    const auto showHold = [this, slot] {
        const Hold hold = working.cargo()[slot];
        m_goodsNameLabels[slot]->setString(goodsOnOffer(hold.goods).text("name"));
        m_goodsNumLabels[slot]->setString(to_str(hold.amount));
    };
    const auto storeAs = [list = Weak<CCAssistantScroll>(this), slot, showHold](int Hold::*field) {
        return [=](int value) {
            if (!list) return;
            Cargo cargo = working.cargo();
            cargo[slot].*field = value;
            working.setCargo(cargo);
            showHold();
        };
    };
    const float y = 214 - 45 * float(slot);
    m_goodsNameLabels[slot] = addChoice(row, PlainChoice, {77, y}, [this, slot, storeAs] {
        edited(SeaTrade);
        addToScene(make<CCGoodsChoice>(working.cargo()[slot].goods, storeAs(&Hold::goods)), ChoiceOrder);
    });
    CCNode* button =
        addChoice(row, PlainChoice, {221, y}, [this, slot, storeAs] {
            edited(SeaTrade);
            addToScene(make<CCAssistantShipDialog>(working.cargo()[slot].amount, UnitsPerHold, storeAs(&Hold::amount)),
                       ChoiceOrder);
        })->getParent();
    m_goodsNumLabels[slot] = addNumber(button, middle(button));
    showHold();
}

void CCAssistantScroll::addDonationRow(float y) {
    const Row row = addPlateFor(Donation, "d828.png", y);
    addTitle(row, "assistant.corps.give");
    addLabel(row.plate, game_str("assistant.corps.give.text1"), {158, 69}, Straw, 14);
    addIcon(row, "jz001_1.png", 0.22f);
    const float captionWidth = addCounter(row)->getContentSize().width;
    m_leftLabels[Donation]->setAnchorPoint(LeftMiddle);
    m_leftLabels[Donation]->setPosition(61 + captionWidth, 25);
    addSwitch(row);
}

void CCAssistantScroll::addShipRepairRow(float y) {
    const Row row = addPlateFor(ShipRepair, "d828.png", y);
    addTitle(row, "assistant.auto.repairship");
    addIcon(row, "UI/a/jz020_1.png", 0.22f);
    addSwitch(row);
    const auto showServersState = [this] {
        working.setOn(ShipRepair, saved.isOn(ShipRepair));
        showSwitch(ShipRepair);
    };
    await({S_2_C_ASSISTANT_SETTING}, showServersState, EachTime);
}

void CCAssistantScroll::addSmeltingRow(float y) {
    const Row row = addPlateFor(Smelting, "d830.png", y);
    addTitle(row, "assistant.auto.autoSmelt", {59, 149});
    addIcon(row, "UI/a/jz015_1.png", 0.5f, {370, 100});
    addSwitch(row);
    addCounter(row);
    m_smeltBoxes[0] = addBox(row, {20, 110}, 0.6f, [this] {
        request(
            Packet_C2S_SmeltSelectCrit{}, {S_2_C_SMELT_SELECT_CRIT},
            [this] { tick(m_smeltBoxes[0], G::s_smeltSelectCrit.critOn); }, Quietly);
    });
    m_smeltBoxes[1] = addBox(row, {20, 80}, 0.6f, [this] {
        request(
            Packet_C2S_SmeltSelectGold{}, {S_2_C_SMELT_SELECT_GOLD},
            [this] { tick(m_smeltBoxes[1], G::s_smeltSelectGold.goldOn); }, Quietly);
    });
    showSmeltOptions();
    addBoxedText(row, "assistant.auto.autoSmelt1", {190, 110});
    addBoxedText(row, "assistant.auto.autoSmelt2", {190, 80});
}

void CCAssistantScroll::addDevelopmentRow(float y) {
    const Row row = addPlateFor(Development, "d830.png", y);
    addBoxedText(row, "world.dev.dialog", {170, 149}, Straw);
    addBoxedText(row, "world.dev.item", {190, 129});
    addBoxedText(row, "world.dev.strength", {190, 99});
    m_cityDevelopMoneyTitle = addBoxedText(row, "world.dev.needMoney", {190, 69});
    // The picture of country 1 has the number 2, and that of country 2 the number 1.
    constexpr const char* badges[] = {nullptr, "sjcc02_1.png", "sjcc01_1.png", "sjcc03_1.png"};
    addIcon(row, G::charInfo.country < std::size(badges) ? badges[G::charInfo.country] : nullptr, 0.5f, {370, 100});
    const auto cities = CCDataTools::getWorldItems();
    const auto own = std::ranges::find(cities, G::charInfo.worldId, [](auto& city) { return city.number("ident"); });
    if (own != cities.end()) addLabel(row.plate, own->text("name"), {370, 40}, White, 18);
    addSwitch(row);
    addCounter(row);

    const auto choosing = [this](CCChoiceItem::Kind kind, void (CCAssistantScroll::*chosen)(int)) {
        return [=, this] {
            m_isSaved = false;
            addToScene(make<CCChoiceItem>(kind, Callback<int>(this, chosen)), ChoiceOrder);
        };
    };
    m_cityDevelopTypeLabel =
        addChoice(row, "c204", {182, 134}, choosing(CCChoiceItem::Type, &CCAssistantScroll::setDevelopmentType));
    m_cityDevelopStrengthLabel =
        addChoice(row, "c204", {182, 94}, choosing(CCChoiceItem::Strength, &CCAssistantScroll::setDevelopmentStrength));
    m_cityDevelopMoneyLabel = addLabel(row.plate, "", {188, 65}, White, 18);
    setDevelopmentType(working.option(Development, DevelopmentType));
    setDevelopmentStrength(working.option(Development, DevelopmentStrength));
    request(Packet_C2S_WorldAreaInfo{G::charInfo.worldId}, {S_2_C_WORLD_AREA_INFO},
            &CCAssistantScroll::developmentArrived, Quietly);
}

void CCAssistantScroll::addCaravanRow(float y) {
    const Row row = addPlateFor(Caravans, "d828.png", y);
    addBoxedText(row, "assistant.auto.autoBusiness", {170, 80}, Straw);
    addIcon(row, "UI/a/jz012_1.png", 1, {370, 56});
    addSwitch(row);
    addCounter(row);
}

void CCAssistantScroll::addDrawRow(float y) {
    const Row row = addPlateFor(Draws, "d830.png", y);
    addTitle(row, "assistant.auto.autoDelegate", {59, 149});
    addIcon(row, "UI/a/jz003_1.png", 1, {370, 100});
    addSwitch(row);
    addOption(row, ForSilver, {20, 110});
    addOption(row, ForGold, {20, 80});
    addBoxedText(row, "assistant.auto.autoMoneyDelegate", {190, 110});
    addBoxedText(row, "assistant.auto.autoGoldDelegate", {190, 80});
    working.stated(Draws, Selling);
}

// Parts of a row

// The list's position is already in pixels of the screen, but the scaled dialog scales it once more. The offsets in
// `addSpriteFrame` move the rows back into the visible part of the list.
CCAssistantScroll::Row CCAssistantScroll::addPlateFor(Chore chore, const char* picture, float y) {
    CCSprite* plate = addSpriteFrame(this, picture, {267 - 267 * G::scaleX, y + 56 - 56 * G::scaleY}, BottomLeft);
    return {chore, plate, add(plate, make<MyMenu>(), {}, 100)};
}
void CCAssistantScroll::addTitle(const Row& row, const char* key, CCPoint at) {
    addLabel(row.plate, game_str(key), at, Straw, 18);
}
CCLabel* CCAssistantScroll::addBoxedText(const Row& row, const char* key, CCPoint at, ccColor3B color) {
    return addMultiLineLabel(row.plate, game_str(key), {300, 20}, at, color, AlignLeft, 18);
}
void CCAssistantScroll::addIcon(const Row& row, const char* picture, float scale, CCPoint at) {
    CCSprite* frame = addSpriteFrame(row.plate, "d464.png", at);
    if (picture) add(frame, makeSprite(picture), middle(frame))->setScale(scale);
}
CCLabel* CCAssistantScroll::addCounter(const Row& row) {
    m_leftLabels[row.chore] = addNumber(row.plate, {101, 25}, Middle, CounterColor);
    return addLabel(row.plate, game_str("assistant.left"), {61, 25}, CounterColor, 18);
}
void CCAssistantScroll::addSwitch(const Row& row, CCPoint at) {
    const Chore chore = row.chore;
    m_switchLabels[chore] = getTextBtnLabel(
        addTextBtn(row.menu, {chore, "c47", "", at}, inView([this, chore] { openCloseSwitch(chore); })));
    if (chore != Salary && !working.isOn(chore)) working.setOn(chore, false);
    showSwitch(chore);
}
CCLabel* CCAssistantScroll::addChoice(const Row& row, const Frames& frames, CCPoint at, Callback<> pressed) {
    CCMenuItem* button = addTextBtn(row.menu, {-1, frames, "", at, White}, inView(std::move(pressed)));
    addSpriteFrame(button, "d379.png", {119, 23});
    return getTextBtnLabel(button);
}
CCMenuItem* CCAssistantScroll::addBox(const Row& row, CCPoint at, float scale, Callback<> pressed) {
    CCMenuItem* box = addCheckBox(*this, row.menu, {-1, "c206", "", at}, inView(std::move(pressed)));
    box->setScale(scale);
    return box;
}
void CCAssistantScroll::addOption(const Row& row, Option option, CCPoint at, float scale) {
    const Chore chore = row.chore;
    CCMenuItem* box = addCheckBox(*this, row.menu, {-1, "c206", "", at}, [this, chore, option](CCObject* sender) {
        if (!isTouchInView()) return;
        const bool on = !working.option(chore, option);
        edited(chore);
        working.set(chore, option, on);
        tick(static_cast<CCNode*>(sender), on);
    });
    box->setScale(scale);
    tick(box, working.option(chore, option) != 0);
}
Callback<CCObject*> CCAssistantScroll::inView(Callback<> pressed) {
    return [this, pressed] {
        if (isTouchInView()) pressed();
    };
}

// Switches, their warnings, and options

static const char* voyageWarning() {
    if (G::tradeLoadSelfInfo.voyagesLeft > FreeVoyages) return nullptr;
    if (isVoyageUnderWay()) return "assistant.sail.ing";
    int64_t silver = 0, food = 0;
    for (const Hold& hold : working.cargo()) {
        const CCXMLData goods = goodsOnOffer(hold.goods);
        const int64_t price = int64_t(hold.amount) * goods.number("costValue");
        if (goods.number("costType") == Reward::Silver) silver += price;
        if (goods.number("costType") == Reward::Food) food += price;
    }
    if (G::charInfo.silver < silver) return "seatrade.nomoneyleft";
    return G::charInfo.food < food ? "seatrade.nofoodleft" : nullptr;
}
// Returns the key of a warning text, or null if the chore needs no warning.
static const char* choreWarning(Chore chore, bool goesOn) {
    switch (chore) {
        case Assistant::Levy:
            if (G::collectionInfo.leviesUsed >= G::collectionInfo.leviesAllowed) return "build.panel.textfree11";
            return ::Levy::income() <= silverRoom() ? nullptr : "dialog.collection.error1";
        case Harvest:
            if (G::charInfo.harvestCount == 0) return "build.panel.textfree15";
            return hasRoomForHarvest() ? nullptr : "build.panel.text9";
        case Assistant::Draft: return G::freeDraftTimes == 0 || ::Draft::hasRoom() ? nullptr : "Draft.freesoldiry";
        case SeaTrade: return voyageWarning();
        case Salary: {
            const bool isOwed = G::officialPosition.isDrawn == 0 || G::drawSalaryRet != 0;
            const bool overflows = goesOn && isOwed && working.option(Salary, OfRank) && !hasRoomForSalary();
            return overflows ? "dialog.official.error2" : nullptr;
        }
        case Donation: return goesOn && isTechnologyFull() ? "assistant.corps.give.text3" : nullptr;
        default: return nullptr;
    }
}

// Makes the dialog ask before it discards the change. Does nothing for `ShipRepair` and the chores after it.
void CCAssistantScroll::edited(Chore chore) {
    if (chore < ShipRepair) m_isSaved = false;
}
// The server toggles the repairs at once, even if the player doesn't save. It only sends their new state in its reply
// to the assistant's settings, so send the saved ones again.
void CCAssistantScroll::switchRepairs() {
    saved.setOn(ShipRepair, !saved.isOn(ShipRepair));
    send(Packet_C2S_ShipAutoRepair{});
    request(
        Packet_C2S_AssistantSetting{G::assistantSetting_sendData}, {S_2_C_ASSISTANT_SETTING}, [] {}, Quietly);
}
void CCAssistantScroll::openCloseSwitch(Chore chore) {
    const bool goesOn = !working.isOn(chore);
    edited(chore);
    if (chore == Donation && goesOn && G::charInfo.silver == 0) return refuse("assistant.corps.give.text2");
    if (chore == ShipRepair) {
        if (Replies::isUnderWay(S_2_C_ASSISTANT_SETTING)) return;  // the server's state isn't known yet
        if (!m_repairsBefore) m_repairsBefore = !goesOn;
        switchRepairs();
    }
    if (const char* warning = choreWarning(chore, goesOn)) toast(game_str(warning), Red);
    working.setOn(chore, goesOn);
    showSwitch(chore);
}
void CCAssistantScroll::takeBackUnsaved() {
    if (m_repairsBefore && *m_repairsBefore != saved.isOn(ShipRepair)) switchRepairs();
}
void CCAssistantScroll::showSwitch(Chore chore) {
    m_switchLabels[chore]->setString(game_str(working.isOn(chore) ? "assistant.close" : "assistant.open"));
}
void CCAssistantScroll::showLevyAnswer() {
    m_levyModeLabel->setString(
        game_str(working.stated(Assistant::Levy, EventAnswer) ? "assistant.levy4" : "assistant.levy3"));
}

void CCAssistantScroll::chooseCrit(int option) {
    const int chosen = isTicked(m_critBoxes[option - 1]) ? 0 : option;
    showCrit(chosen);
    request(
        Packet_C2S_WorkshopSelectCrit{uint8_t(chosen)}, {S_2_C_WORKSHOP_SELECT_CRIT}, [] {}, Quietly);
}
void CCAssistantScroll::showCrit(int option) {
    tick(m_critBoxes[0], option == 1);
    tick(m_critBoxes[1], option == 2);
    listValue(ListedCrit, option);
}

void CCAssistantScroll::developmentArrived() {
    count(Development, G::charTimeInfo[Packet_S2C_CharTimeInfo::Investment].left() == 0, 1);
}
void CCAssistantScroll::setDevelopmentType(int type) {
    // The types 2 and 4 have the same text.
    constexpr const char* keys[] = {"world.dev.business", "world.dev.produce", "world.dev.military",
                                    "world.dev.agriculture", "world.dev.military"};
    G::currWorldDevType = type;
    working.set(Development, DevelopmentType, type);
    m_cityDevelopTypeLabel->setString(size_t(type) < std::size(keys) ? game_str(keys[type]) : "");
}
void CCAssistantScroll::setDevelopmentStrength(int strength) {
    // Gold stays selected from level 180 on, although the player can only select it from level 181 on.
    if (G::mainLevel() < 180 || G::charInfo.vipLevel < 8) strength = 0;
    G::currWorldDevStrength = strength;
    working.set(Development, DevelopmentStrength, strength);
    if (strength == 0 || strength == 1) {
        m_cityDevelopStrengthLabel->setString(game_str(strength ? "world.dev.developtype2" : "world.dev.developtype1"));
        m_cityDevelopMoneyTitle->setString(game_str(strength ? "world.dev.needMoney1" : "world.dev.needMoney"));
    } else {
        m_cityDevelopStrengthLabel->setString(strength == 2 ? "2000" : "");
    }
    const int cost = CCDataTools::CalCityDevelopMoney(strength);
    m_cityDevelopMoneyLabel->setString(to_str(cost));
    listValue(ListedDevelopmentCost, cost);
}

// Regular updates of counters and options

void CCAssistantScroll::count(Chore chore, int64_t left, int64_t all) {
    if (const auto label = m_leftLabels.find(chore); label != m_leftLabels.end())
        label->second->setString(outOf(left, all));
}
void CCAssistantScroll::showCounters() {
    const auto& levy = G::collectionInfo;
    count(Assistant::Levy, levy.leviesAllowed - levy.leviesUsed, levy.leviesAllowed);
    count(Harvest, G::charInfo.harvestCount, harvestsOfADay());
    count(Assistant::Draft, G::freeDraftTimes, 24);
    count(Patrol, G::patrolInfo.freeLeft, FreePatrols);
    count(Workshop, G::workShopInfo.productionsLeft, FreeProductions);
    count(SeaTrade, G::tradeLoadSelfInfo.voyagesLeft, FreeVoyages);
    count(Donation, donationLeft(), donationLimit());
    const int ofRank = G::officialPosition.isDrawn != 1, ofOffice = G::assistantInfo.isOfficerSelectDay != 1;
    mayTakeOfficeSalary() ? count(Salary, ofRank + ofOffice, 2) : count(Salary, ofRank, 1);
}
void CCAssistantScroll::scheduleCollection(float) {
    showCounters();
    if (!isAsking(S_2_C_WORKSHOP_SELECT_CRIT)) showCrit(G::workShopInfo.crit);
    request(Packet_C2S_LoadSmeltInfo{}, {S_2_C_LOAD_SMELT_INFO}, &CCAssistantScroll::updateSmeltInfo, Quietly);
    const auto showCaravans = [this] {
        count(Caravans, caravansLeft(), Packet_S2C_EtchedHouseCaravanInfo::FreeDispatches);
    };
    if (caravansLeft() == 0)
        showCaravans();
    else if (working.isOn(Caravans))
        request(Packet_C2S_EtchedHouseCaravanDispatchInfo{}, {S_2_C_ETCHED_HOUSE_CARAVAN_INFO}, showCaravans, Quietly);
}
void CCAssistantScroll::showSmeltOptions() {
    tick(m_smeltBoxes[0], G::s_loadSmeltInfo.critOn);
    tick(m_smeltBoxes[1], G::s_loadSmeltInfo.goldOn);
}
void CCAssistantScroll::updateSmeltInfo() {
    if (!m_smeltBoxes[0]) return;
    showSmeltOptions();
    count(Smelting, std::max(0, G::s_loadSmeltInfo.leftTimes), 8);
}
