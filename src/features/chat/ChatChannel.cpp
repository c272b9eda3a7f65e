/*
 * Holds the table of channels and decides which of them are open. The pointers from find() and
 * open() lead into this constant table, so they stay valid while the program runs.
 */
#include "features/chat/ChatChannel.h"

#include <algorithm>

#include "config/game_str.h"
#include "state/GlobelValue.h"
#include "state/war_fight.h"

static constexpr ChatChannel channels[] = {
    {ChatChannel::System, "chat.system", {0, 255, 0}},
    {ChatChannel::World, "chat.all", {255, 247, 28}},
    {ChatChannel::Country, "chat.country", {252, 255, 169}},
    {ChatChannel::Legion, "chat.crops", {122, 175, 254}},
    {ChatChannel::Area, "chat.area", {250, 239, 211}},
    {ChatChannel::Private, "chat.private", {255, 129, 192}},
    {ChatChannel::Battlefield, "chat.zhanchang", {250, 239, 211}},
    {ChatChannel::Camp, "chat.zhenying", {255, 129, 192}},
    {ChatChannel::Power, "chat.shili", {0, 255, 255}},
};

std::string ChatChannel::name() const { return game_str(key); }

const ChatChannel* ChatChannel::find(int id) {
    // The id can't serve as an index, because the numbers have gaps: Camp is 8, but stands at
    // index 7.
    const auto channel = std::ranges::find(channels, id, &ChatChannel::id);
    return channel == std::end(channels) ? nullptr : channel;
}
// Returns five or six channels, without System. CChatDialog2 relies on the first five, and
// CCChatDialog on World being among them.
std::vector<const ChatChannel*> ChatChannel::open(bool isOnBattlefield) {
    std::vector<const ChatChannel*> all{find(World), find(Country), find(Legion),
                                        find(isOnBattlefield ? Battlefield : Area),
                                        find(isOnBattlefield ? Camp : Private)};
    if (!isOnBattlefield && isPowerOpen()) all.push_back(find(Power));
    return all;
}
bool ChatChannel::isPowerOpen() { return G::s_worldCityPrepare.warType != 0; }
