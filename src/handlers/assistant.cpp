/*
 * Takes the assistant's settings and spreads them over the state that other screens read. The
 * message has the day's counters as fields, and the chores with their parameters as one text. The
 * counters are handed on first, then the text is split into switches and parameter lists, and at
 * last the lists are filled up to the length that their readers can rely on. The `s_temp` globals
 * get copies of the finished values, so they must be written last.
 */
#include "state/assistant.h"

#include <cstdlib>

#include "app/DebugLog.h"
#include "config/CCDataTools.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/nation.h"
#include "state/city.h"
#include "state/economy.h"
#include "state/GlobelValue.h"
#include "state/income_finder.h"
#include "state/nation_politics.h"
#include "state/patrol.h"
#include "state/sea_trade.h"
#include "state/serverSettings.h"

using namespace Protocol;

static void handOnChoreCounters(const Packet_S2C_AssistantSetting& message) {
    G::collectionInfo.leviesAllowed = int16_t(message.perDayCollectionTotalNum);
    G::collectionInfo.leviesUsed = int16_t(message.perDayCollectionNum);
    G::freeDraftTimes = uint8_t(message.free_soldier_nums);
    G::charInfo.tavernCount = uint8_t(message.talk_counts);
    G::patrolInfo.freeLeft = int32_t(message.patrol_nums);
    G::workShopInfo.productionsLeft = uint8_t(message.produce_nums);
    G::tradeLoadSelfInfo.voyagesLeft = message.voyage_nums;
    G::officialPosition.isDrawn = message.isDrawSalary;
    using Find = G::Findable;
    // The counters of these activities have just arrived, so their entries in the income finder
    // are set to 1.
    for (int entry : {Find::Levy, Find::Workshop, Find::Tavern, Find::SeaTrade}) G::s_findInfoState[entry] = 1;
}

// Reads settings in their old form, in which "@" separates several lists. Returns the chores that are switched on. For
// settings in the new form, which is JSON, returns an empty list.
static std::vector<std::string> readChoreLists(const std::string& text) {
    using CCDataTools::mySplit;
    // Empties the lists before the early return below, so that settings in the new form get the
    // defaults of `completeChoreLists` and not the values of an earlier message.
    forget(G::vec2, G::vec3);
    const auto sections = mySplit(text, '@');
    if (sections.size() < 2) return {};
    // A text that begins with "@" has no switches. Its first section is then already the list of
    // parameters, so all sections move up by one.
    const bool hasSwitches = text.front() != '@';
    const size_t first = hasSwitches ? 1 : 0;
    if (hasSwitches && sections.size() > 2) {
        G::vec2 = CCDataTools::mySplitStr(sections[first], ",");
        if (!G::vec2.empty()) G::vec2.pop_back();
    } else {
        G::vec2 = mySplit(sections[first], ',');
    }
    if (first + 1 < sections.size()) G::vec3 = mySplit(sections[first + 1], ',');
    if (sections.size() > 3) G::vec4 = mySplit(sections[3], ',');
    return hasSwitches ? mySplit(sections[0], ',') : std::vector<std::string>{};
}
static void completeChoreLists() {
    auto& values = G::vec2;
    // Fills up lists of any older length step by step. The 13 defaults grow to 17 with "4", then
    // to 27 and 33 with "0". A list of 20 becomes 30 and then 33, while one of 26 becomes 36 and
    // stays so. The order of the steps matters, because each one tests the length that the
    // previous one has left.
    if (values.size() < 13) values = {"0", "1", "0", "0", "0", "10", "0", "10", "0", "10", "0", "10", "0"};
    if (values.size() == 13) values.resize(17, "4");
    if (values.size() >= 17 && values.size() <= 26) values.resize(values.size() + 10, "0");
    if (values.size() < 33) values.resize(33, "0");
    // The text can contain gaps or the word "undefined" from index 28 on. Both count as "0".
    for (size_t i = 28; i < values.size(); ++i)
        if (values[i].empty() || values[i] == "undefined") values[i] = "0";
    if (G::vec3.size() < 2) G::vec3 = {"", ""};
    G::s_tempVec2 = G::vec2;
    G::s_tempVec3 = G::vec3;
}

static void assistant_Setting(const Packet_S2C_AssistantSetting& message) {
    const std::string text = message.settingInfo.str().c_str();
    debugLog("assistantSetting=%s", text.c_str());
    G::assistantSetting_sendData = text;
    G::assistantInfo = message;
    handOnChoreCounters(message);

    // The player switches the repairs on the server at once, but the text has their state when he last saved.
    constexpr int shipRepair = 17;
    const bool repairs = message.autoRepair != 0;
    if (bool(CCDataTools::getAssistantSettingIsOpen(shipRepair, false)) != repairs)
        CCDataTools::setAssistantSettingIsOpen(shipRepair, repairs, false);

    // The reset below leaves out 17, so this value survives it.
    G::switchMap[shipRepair] = repairs;
    for (int chore : {0, 1, 2, 3, 4, 5, 6, 7, 16, 18, 19}) G::switchMap[chore] = false;
    // Needs the reset above, because the text names only the chores that are on: "0,3@..."
    // switches on 0 and 3, and the others in the list stay off.
    for (const std::string& chore : readChoreLists(text)) G::switchMap[std::atoi(chore.c_str())] = true;
    G::s_tempSwitchFlag.clear();
    for (int chore : {0, 1, 2, 3, 4, 5, 6, 7, 16, 18, 19, 20, 21}) G::s_tempSwitchFlag[chore] = G::switchMap[chore];
    // Must follow `readChoreLists`, which has filled or emptied the lists that are completed here.
    completeChoreLists();
}

static const Handlers NAMELESS{take<assistant_Setting>(S_2_C_ASSISTANT_SETTING)};
const Until NAMELESS(EachLogin, G::switchMap, G::vec2, G::vec3, G::assistantSetting_sendData,
                     G::assistantSetting_sendData_Temp, G::s_tempSwitchFlag, G::s_tempVec2, G::s_tempVec3);
const Until NAMELESS(AnotherRole, G::assistantInfo);
static const Until NAMELESS(NewDay, G::assistantInfo.isOfficerSelectDay);
