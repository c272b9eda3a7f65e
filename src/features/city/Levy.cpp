/*
 * Estimates the silver of a levy and keeps track of its events. `answer` notes each choice in
 * `G::levyAnswers` together with its rewards, because the reply carries only a result.
 * `event_select` then matches replies to the notes in order, and on success removes the event and
 * applies the rewards. Until then, `openEvents` leaves the answered event out.
 */
#include "features/city/Levy.h"

#include <algorithm>
#include <cmath>

#include "config/lookups/entries.h"
#include "net/Handlers.h"
#include "state/city.h"
#include "state/city_life.h"
#include "state/GlobelValue.h"
#include "state/world.h"
#include "ui/Replies.h"

// Don't change the order of the steps, nor where `float` and `double` are used. Otherwise the result could differ from
// the silver that the server pays.
int64_t Levy::income() {
    constexpr int festivalKind = 0, leviesPower = 4;
    const auto& city = G::collectionInfo;
    // The area's yield counts only if the loaded area is the player's own. Otherwise the data of
    // another area would slip in.
    const double areaYield = G::worldAreaInfo.worldId == G::charInfo.worldId ? G::worldAreaInfo.yield : 0;
    // With main level 50 and trade 100, the steps give 200, then 225, then 2400. Taxes of 100
    // raise that to 3600, and a trust of 100 leaves it unchanged, as 0.4 + 0.6 is 1.
    double silver = float(2 * G::mainLevel()) + float(city.trade);
    silver += double(city.trade) * city.trade / 400;
    silver = silver * 10 + 150;
    silver *= 1 + 0.005f * float(city.taxes);
    silver *= 1 + 0.007f * float(city.order);
    silver *= float(city.trust) / 250 + 0.6f;
    // Cuts the factor down to a multiple of 1/20000.
    silver *= std::trunc((1 + city.land * 0.0004 + areaYield / 3000) * 20000) / 20000;
    // The limit of 2e9 keeps the conversion to `int32_t` in range.
    silver = G::s_getFestivalAddValue(festivalKind, int32_t(std::clamp(silver, 0., 2e9)));
    silver *= 1 + CCDataTools::getExPowerByConfig(leviesPower) / 100;
    silver = std::trunc(silver * double(float(city.yield) / 700));
    silver *= (1 + city.factor2) * (1 + city.factor1);
    return silver > 0 ? int64_t(std::min(silver, 2e9)) : 0;
}

static bool s_isAccepted = false;

template <class Events>
static void dropFirst(Events& events, uint32_t eventId) {
    // Removes one match only. If the same event is there twice, one answer leaves the other open.
    if (const auto place = std::ranges::find(events, eventId); place != events.end()) events.erase(place);
}

std::vector<uint32_t> Levy::openEvents() {
    // `levyAnswers` holds the player's answers to which the server hasn't replied yet. If the game expects no reply any
    // more, these replies got lost. So treat the events as open again.
    if (!Replies::isUnderWay(S_2_C_EVENT_SELECT)) G::levyAnswers.clear();
    std::vector<uint32_t> events(G::collectionInfo.events.begin(), G::collectionInfo.events.end());
    for (const G::LevyAnswer& answer : G::levyAnswers) dropFirst(events, answer.eventId);
    return events;
}
Protocol::Packet_C2S_EventSelect Levy::answer(uint32_t eventId, int option) {
    // Take the list before adding the new answer, or the event would be missing from it. The
    // server is sent a position, not an id: of the open events 11, 12 and 13, event 12 is number
    // 1. If 11 is already answered, it is number 0.
    const std::vector<uint32_t> events = openEvents();
    G::LevyAnswer& answer = G::levyAnswers.emplace_back(eventId);
    size_t next = 0;
    // Options count from 1, but `childAt` counts from 0.
    const CCXMLData chosen = CCDataTools::getCollectionEventInfo(int(eventId)).childAt("Option", option - 1);
    // Stores type and value in turn, as `event_select` reads them, and drops rewards that find no
    // room.
    for (const CCXMLData& reward : chosen.children("Reward")) {
        if (next == answer.rewards.size()) break;
        answer.rewards[next++] = reward.number("costType");
        answer.rewards[next++] = reward.number("value");
    }
    return {uint8_t(option), uint32_t(std::ranges::find(events, eventId) - events.begin())};
}
void Levy::endEvent(uint32_t eventId) { dropFirst(G::collectionInfo.events, eventId); }
bool Levy::isEventAccepted() { return s_isAccepted; }

static void event_select(const uint8_t& result) {
    constexpr int32_t trust = 5, oneLevyMore = 9;
    s_isAccepted = result == 0;
    G::LevyAnswer answer{};
    if (!G::levyAnswers.empty()) {
        // The oldest answer belongs to this reply. It is removed even after a refusal, so that
        // `openEvents` offers the event again.
        answer = G::levyAnswers.front();
        G::levyAnswers.erase(G::levyAnswers.begin());
    }
    if (!s_isAccepted) return;
    Levy::endEvent(answer.eventId);
    std::ranges::copy(answer.rewards, G::collectionRewards);
    auto& city = G::collectionInfo;
    for (size_t i = 0; i < std::size(G::collectionRewards); i += 2) {
        const int32_t type = G::collectionRewards[i], value = G::collectionRewards[i + 1];
        // Trust stays between 0 and 100: 98 and a reward of 5 give 100.
        if (type == trust) city.trust = uint8_t(std::clamp(city.trust + value, 0, 100));
        // One more levy is granted by counting one less as used.
        if (type == oneLevyMore) --city.leviesUsed;
    }
}
static const Handlers levyEvents{take<event_select>(S_2_C_EVENT_SELECT)};
