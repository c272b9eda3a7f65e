#include "features/chat/ChatLine.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

#include "config/game_str.h"
#include "config/LinkTo.h"
#include "config/lookups/entries.h"
#include "config/lookups/horses.h"
#include "config/lookups/progress.h"
#include "config/lookups/skills.h"
#include "config/numberedKey.h"
#include "config/ReportKind.h"
#include "engine/LabelMarkup.h"
#include "features/chat/ChatChannel.h"
#include "net/messages/chat.h"
#include "state/chat.h"

using Message = Protocol::Packet_S2C_ChatMsg;

static constexpr const char* invitation = "multibattle.label.attackLink";

std::string inBrackets(const std::string& text) { return text.empty() ? "" : "[" + text + "]"; }

static std::string titleOf(const Message& message, bool inWindow) {
    if (message.titleType == 1 && message.titleId <= 3) return CCDataTools::getOfficerName(message.titleId);
    if (message.titleType == 3 && inWindow) return game_str("wordboss.title.text01");
    return message.titleType == 2 ? game_str(numberedKey("arean.title.text%02d", message.titleId)) : "";
}
static std::string countryOf(const Message& message, const std::string& title) {
    static constexpr const char* countries[] = {"world.selectCountry.su", "world.selectCountry.wu",
                                                "world.selectCountry.wei"};
    if (message.country < 1 || message.country > 3 || message.channel == ChatChannel::Private ||
        message.channel == ChatChannel::Power)
        return "";
    return inBrackets(game_str(countries[message.country - 1])) + inBrackets(title);
}
static std::string speakerOf(const Message& message) {
    const std::string name = message.senderName.str();
    if (message.channel != ChatChannel::Private) return name.empty() ? "" : name + ":";
    if (message.privateForm == 1) return "[" + name + "]" + game_str("chat.sayyou") + game_str("chat.say") + ":";
    if (message.privateForm == 2) return game_str("chat.yousay") + "[" + name + "]" + game_str("chat.say") + ":";
    return name;
}

// Returns the text for a link to a medal, stone or horse, and "" for other links. Horses have a text only in the chat
// window. `link` holds the kind, the id, a number that may be missing, and the link's own text: "26,12,3'>Look: ". If
// the own text contains a comma, it is complete and needs no name.
static std::string nameOfLinked(const std::string& link, bool inWindow) {
    const std::vector<std::string> fields = CCDataTools::mySplitStr(link, ",");
    if (fields.size() != 3) return "";
    const int kind = std::atoi(fields[0].c_str()), id = std::atoi(fields[1].c_str());
    if (kind == LinkTo::Medal && id)
        return (id > 999 ? CCDataTools::getSeniorMedalById(id) : CCDataTools::getMedalInfo(id)).text("name");
    if (kind == LinkTo::Horse && inWindow) return CCDataTools::getHorseCfgByIdent(id).text("name");
    const CCXMLData stone = kind == LinkTo::Stone ? CCDataTools::getAttStoneInfoById(id) : CCXMLData();
    return stone ? stone.text("name") + "*" + fields[2].substr(0, fields[2].find('\'')) : "";
}
// Inserts the missing names into links to medals and stones, and in the chat window also into links to horses. The
// server sends <a href='event:26,12,3'></a>.
static std::string withNames(std::string text, bool inWindow) {
    const std::string mark = "href='event:";
    for (size_t at = text.find(mark); at != text.npos; at = text.find(mark, at)) {
        at += mark.size();
        const size_t end = text.find("</a>", at);
        if (end != text.npos) text.insert(end, nameOfLinked(text.substr(at, text.find('<', at) - at), inWindow));
    }
    return text;
}

// Collapses blanks. Otherwise a player could pad his text until the rest looks like somebody else's message.
static std::string joinBlanks(std::string_view text) {
    std::string line;
    while (!text.empty()) {
        const char* from = text.data();
        if (!isBlank(nextCharacter(text)))
            line.append(from, text.data());
        else if (!line.ends_with(' '))
            line += ' ';
    }
    return line;
}

ChatLine::ChatLine(const Message& message, const std::string& mark, Place place) {
    const bool inWindow = place == Window;
    constexpr int crossServerTip = 16;
    const ChatChannel* channel = ChatChannel::find(message.channel);
    const std::string title = titleOf(message, inWindow),
                      from = (channel ? inBrackets(channel->name()) : "") + countryOf(message, title);
    std::string speaker = speakerOf(message), content = message.content.text.str();
    color = channel ? channel->color : ccColor3B{255, 255, 255};

    // `getReportData` adds the sender's name. So remove it from `speaker`. Otherwise the line would show it twice.
    const int type = message.content.type;
    const bool isReport = ReportKind::includes(type);
    const bool isSystem = message.channel == ChatChannel::System, isNobodys = message.senderName.str().empty();
    const std::string sender = isReport ? std::exchange(speaker, "") : speaker;
    // Tags in a player's text must have no effect, for example those for colours.
    const auto said = [&](const std::string& text) { return isNobodys ? text : plainWords(text); };
    if (!isNobodys) content = joinBlanks(content);

    if (isSystem ? isNobodys && type == crossServerTip : isReport || isNobodys) {
        kind = Notice;
        if (isSystem) color = {255, 153, 0};
        const std::string titled = title.empty() ? "" : "<font color='#FFCC00'>[" + title + "]</font>";
        runs = isReport   ? CCDataTools::getReportData(sender, content, type)
               : isSystem ? CCDataTools::getChatXmlData(content)
                          : CCDataTools::getChatXmlData(withNames(titled + content, inWindow));
        runs.insert(runs.begin(), {"", from + speaker, ""});
        return;
    }

    const std::string head = said(mark + from), words = said(speaker + content);
    std::string text = head + words;
    const bool invites = content.find(invitation) != content.npos;
    if (message.instructor == 1 && (inWindow || !invites))
        text = game_str("chat.instructor", CCDataTools::getColorStr(color), head, words);
    if (message.instructor == 1) color = {255, 255, 255};
    // Also look for the invitation in `text`. It is missing there if the game text `chat.instructor` has no placeholder
    // for `words`.
    if (invites && text.find(invitation) != text.npos)
        invite(text);
    else
        runs = {{"", message.instructor == 1 ? text : "begin@font @end" + text + "begin@/font@end", ""}};
}

// Any player can write the text that makes an invitation. So accept only links that join a team.
void ChatLine::invite(const std::string& text) {
    kind = Invitation;
    const std::vector<std::string> parts = CCDataTools::mySplitStr(text, invitation);
    using namespace InvitationTo;
    const bool isTeam = std::ranges::any_of(std::array{CampaignTeam, PrisonTeam, CityBattle}, [&](const char* team) {
        return parts[1].starts_with(std::string(team) + ",");
    });
    runs = {{"", withoutMarkup(parts[0]), ""}, {"#00ff00", game_str("link.label.joinTeam"), isTeam ? parts[1] : ""}};
}
