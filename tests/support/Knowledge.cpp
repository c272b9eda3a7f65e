#include "support/Knowledge.h"

#include <algorithm>
#include <cstring>

#include "net/messages/character.h"
#include "net/messages/city.h"
#include "net/messages/generals.h"
#include "state/formations.h"
#include "state/GameConfig.h"
#include "state/GlobelValue.h"
#include "state/items.h"
#include "state/ItemStore.h"
#include "state/medals.h"
#include "state/smithy.h"

namespace {

using Words = std::vector<std::string>;

// Lists the numbers and texts of a message in their order, but leaves out countdowns.
struct Teller : Walker<Teller> {
    Words words;

    void raw(const void* data, size_t length) {
        const auto number = [&](auto value) {
            std::memcpy(&value, data, sizeof value);
            words.push_back(std::to_string(value));
        };
        if (length == 1) return number(uint8_t());
        if (length == 2) return number(uint16_t());
        if (length == 4) return number(int32_t());
        if (length == 8) return number(int64_t());
        const char* const text = static_cast<const char*>(data);
        words.emplace_back(text, std::find(text, text + length, '\0'));
    }
};
template <class Seconds>
void walk(Teller&, SecondsLeft<Seconds>&) {}

Words wordsOf(auto record) {
    Teller teller;
    teller(record);
    return std::move(teller.words);
}

}  // namespace

Knowledge::Knowledge() {
    namespace G = GlobelValue;
    Protocol::Packet_S2C_CharInfo character = G::charInfo;
    character.storageUsed = 0;  // not compared, because it grows on the server when the countdown of an item ends
    m_records["character"] = wordsOf(character);
    m_records["account"] = wordsOf(G::accinfo);
    const auto& counted = G::allGeneralInfo;
    m_records["counted of the generals"] = {
        std::to_string(counted.freeRebuildUsed), std::to_string(counted.paidRebuildCount),
        std::to_string(counted.goldFlightCount), std::to_string(counted.mainGeneralId)};
    m_records["formations"] = wordsOf(G::allFormationInfo);
    m_records["jades"] = {std::to_string(G::clientPurpleNum), std::to_string(G::clientOrangeNum)};
    m_records["rewards for generals"] = wordsOf(G::g_RewardGeneralResourceInfo);
    m_records["automatic actions"] = {G::getGameConfigStr()};
    const auto add = [this](const char* name, auto id, const auto& record) {
        m_records[name + (' ' + std::to_string(id))] = wordsOf(record);
    };
    for (int type = 0; type < 40; ++type) add("building", type, G::buildingLevel(uint32_t(type)));
    for (const Protocol::SGeneralInfo* one : G::generalList) {
        Protocol::SGeneralInfo general = *one;
        general.trainTimeLeft = general.seaTrainTimeLeft = {};
        add("general", general.generalId, general);
    }
    for (const auto& [id, item] : G::itemMap) {
        ItemStore::isLocked(item);  // removes the lock if the item has been unlocked meanwhile
        add("item", id, item);
    }
    for (const auto& [id, technology] : G::techMap) add("technology", id, technology);
    for (const auto& [id, medal] : G::medalMap) {
        auto owned = *medal;
        owned.progress = 0;  // not compared, because the game learns it only when it loads all medals
        add("medal", id, owned);
    }
    for (const auto& [id, count] : G::shipMaterialMap) add("material", id, count);
}

std::string Knowledge::changesTo(const Knowledge& later) const {
    std::string lines;
    for (const auto& [name, words] : m_records) {
        const auto found = later.m_records.find(name);
        if (found == later.m_records.end()) {
            lines += name + " is gone\n";
            continue;
        }
        const Words& others = found->second;
        const auto [one, other] = std::ranges::mismatch(words, others);
        if (one == words.end() && other == others.end()) continue;
        lines += name + ", number " + std::to_string(one - words.begin()) + ": " +
                 (one == words.end() ? "nothing" : *one) + " became " + (other == others.end() ? "nothing" : *other) +
                 '\n';
    }
    for (const auto& [name, words] : later.m_records)
        if (!m_records.contains(name)) lines += name + " is new\n";
    return lines;
}
