// What the chat's bar shows of a message.
#include <algorithm>

#include "config/CCDataTools.h"
#include "config/ChatCont.h"
#include "config/lookups/entries.h"
#include "config/lookups/progress.h"
#include "config/lookups/skills.h"
#include "features/chat/CCPublicChatLayer.h"
#include "net/messages/chat.h"

namespace {

enum ChannelId { System = 0, Private = 5, Power = 10 };
struct Channel {
    int id;
    const char* key;
    ccColor3B color;
};
constexpr Channel channels[] = {
    {System, "chat.system", {0, 255, 0}},   {1, "chat.all", {255, 247, 28}},
    {2, "chat.country", {252, 255, 169}},   {3, "chat.crops", {122, 175, 254}},
    {4, "chat.area", {250, 239, 211}},      {Private, "chat.private", {255, 129, 192}},
    {7, "chat.zhanchang", {250, 239, 211}}, {8, "chat.zhenying", {255, 129, 192}},
    {Power, "chat.shili", {0, 255, 255}},
};
constexpr const char* countries[] = {"", "world.selectCountry.su", "world.selectCountry.wu", "world.selectCountry.wei"};
constexpr int CrossServerTip = 16;
constexpr const char* invitation = "multibattle.label.attackLink";

std::string inBrackets(const std::string& text) { return text.empty() ? "" : "[" + text + "]"; }

std::string titleOf(const Protocol::Packet_S2C_ChatMsg& message) {
    if (message.titleType == 1 && message.titleId <= 3) return CCDataTools::getOfficerName(message.titleId);
    if (message.titleType != 2) return "";
    char key[24];
    std::snprintf(key, sizeof key, "arean.title.text%02d", message.titleId);
    return game_str(key);
}
std::string speakerOf(const Protocol::Packet_S2C_ChatMsg& message) {
    const std::string name = message.senderName.str();
    if (message.channel != Private) return name.empty() ? "" : name + ":";
    if (message.privateForm == 1) return "[" + name + "]" + game_str("chat.sayyou") + game_str("chat.say") + ":";
    if (message.privateForm == 2) return game_str("chat.yousay") + "[" + name + "]" + game_str("chat.say") + ":";
    return name;
}

// A link to a medal or a stone comes without the name of the thing: <a href='event:26,12,3'></a>.
std::string withNames(const std::string& text) {
    const std::string mark = "href='event:";
    if (text.find(mark) == text.npos) return text;
    const std::vector<std::string> tags = CCDataTools::mySplitStr(text, "<"),
                                   parts = CCDataTools::mySplitStr(text, "</a>");
    std::string link = *std::ranges::find_if(tags, [&](const std::string& tag) { return tag.find(mark) != tag.npos; });
    CCDataTools::replaceStr(link, "'>", "");
    const std::vector<std::string> fields = CCDataTools::mySplit(link, ',');
    if (fields.size() != 3 || parts.size() < 2) return text;
    const int kind = std::atoi(text.c_str() + text.find(':') + 1), id = std::atoi(fields[1].c_str());
    CCXMLData thing;
    if (kind == 25 && id) thing = id > 999 ? CCDataTools::getSeniorMedalById(id) : CCDataTools::getMedalInfo(id);
    if (kind == 26) thing = CCDataTools::getAttStoneInfoById(id);
    if (!thing) return text;
    return parts[0] + thing.text("name") + (kind == 26 ? "*" + fields[2] : "") + "</a>" + parts[1];
}

}  // namespace

Widgets::Pieces CCPublicChatLayer::lineOf(const Protocol::Packet_S2C_ChatMsg& message) {
    const auto channel = std::ranges::find(channels, message.channel, &Channel::id);
    const bool isKnown = channel != std::end(channels), isSystem = message.channel == System;
    ccColor3B color = isKnown ? channel->color : White;
    const std::string prefix = isKnown ? inBrackets(game_str(channel->key)) : "";
    const std::string title = titleOf(message), content = message.content.text.str();
    std::string country, speaker = speakerOf(message);
    if (message.country >= 1 && message.country <= 3 && message.channel != Private && message.channel != Power)
        country = inBrackets(game_str(countries[message.country])) + inBrackets(title);

    // Reports tell by themselves who sent them.
    const int type = message.content.type;
    const bool isReport = type == 6 || type == 7 || type == 8 || type == 27 || type == 28;
    const bool isNobodys = message.senderName.str().empty();
    const std::string sender = isReport ? std::exchange(speaker, "") : speaker;

    if (isSystem ? isNobodys && type == CrossServerTip : isReport || isNobodys) {
        if (isSystem) color = {255, 153, 0};
        const std::string titled = title.empty() ? "" : "<font color='#FFCC00'>[" + title + "]</font>";
        Pieces line{{" " + prefix + country + speaker, color}};
        for (const ChatCont& run : isReport   ? CCDataTools::getReportData(sender + "," + content, type)
                                   : isSystem ? CCDataTools::getChatXmlData(content)
                                              : CCDataTools::getChatXmlData(withNames(titled + content)))
            line.emplace_back(run.text,
                              run.color.empty() ? color : CCDataTools::getColorCCC3("0x" + run.color.substr(1)));
        return line;
    }

    const std::string from = inBrackets(message.serverId.str()) + prefix + country;
    const bool isInstructor = message.instructor == 1;
    if (content.find(invitation) != content.npos)
        return {{CCDataTools::mySplitStr(from + speaker + content, invitation)[0], isInstructor ? White : color},
                {game_str("link.label.joinTeam"), Green}};
    if (!isInstructor) return {{"begin@font @end" + from + speaker + content + "begin@/font@end", color}};
    std::string text = game_str("chat.instructor");
    for (const auto& [place, words] :
         {std::pair{"{0}", CCDataTools::getColorStr(color)}, {"{1}", from}, {"{2}", speaker + content}})
        CCDataTools::replaceStr(text, place, words);
    return {{text, White}};
}
