#include "state/mail.h"

#include <algorithm>

#include "config/CCDataTools.h"
#include "config/ChatCont.h"
#include "net/Handlers.h"
#include "state/presentation.h"

using namespace Protocol;

namespace {

void maillist_id(const Packet_S2C_MailListIds& message) {
    forget(G::mailIdTypes, G::mailIdTypesMap);
    for (const MailIdTypes& mail : message.mails)
        if (const auto [kept, isNew] = G::mailIdTypesMap.try_emplace(mail.id, mail); isNew) {
            G::mailIdTypes.push_back(&kept->second);
            const auto content = G::mailInfoMap.find(mail.id);
            if (mail.rewardDone && content != G::mailInfoMap.end()) content->second.get_state = 1;
        }
}

void new_mail(const Packet_S2C_NewMail& message) {
    G::isHasNewMail = true;
    if (G::mailIdTypesMap.contains(message.mailId)) return;
    MailIdTypes& mail = G::mailIdTypesMap[message.mailId] = {.id = message.mailId, .kind = message.kind};
    G::mailIdTypes.insert(G::mailIdTypes.begin(), &mail);
}

// Replaces a reward like "&$6x1001x5&$" by its name and number. This one means five items with the id 1001.
bool nameReward(std::string& content) {
    constexpr std::string_view mark = "&$";
    const size_t from = content.find(mark), to = content.find(mark, from + mark.size());
    if (from == std::string::npos || to == std::string::npos) return false;
    const std::string reward = content.substr(from + mark.size(), to - from - mark.size());
    const std::vector<int> numbers = CCDataTools::splitNumbers(reward, 'x');
    if (numbers.size() < 3) return false;
    content.replace(from, to + mark.size() - from,
                    CCDataTools::getRewardIconPathAndNameAndCount(numbers[0], numbers[1], numbers[2]).caption());
    return true;
}
void readMarkup(MailInfo& mail) {
    bool isWellFormed = false;
    const std::vector<ChatCont> runs = CCDataTools::getChatXmlData(mail.content, &isWellFormed);
    if (!isWellFormed) return;
    mail.content.clear();
    for (const ChatCont& run : runs) {
        mail.content += run.text;
        if (!run.link.empty() && std::ranges::find(mail.links, run.link) == mail.links.end())
            mail.links.push_back(run.link);
    }
}
void mail_info(const Packet_S2C_MailInfo& message) {
    for (MailInfo mail : message.mails) {
        // Treat a player's letter as plain text. Otherwise he could fake rewards and links.
        if (mail.kind == MailInfo::Player)
            for (std::string* text : {&mail.title, &mail.content}) *text = oneLine(*text);
        else if (!nameReward(mail.content))
            readMarkup(mail);
        // The server may have written this content before it knew that the player has opened or emptied the letter.
        if (const auto known = G::mailInfoMap.find(mail.id); known != G::mailInfoMap.end()) {
            mail.readFlag |= known->second.readFlag;
            mail.get_state |= known->second.get_state;
        }
        G::mailInfoMap[mail.id] = mail;
    }
}

void forgetMail(MailIdTypes* mail) {
    const uint64_t id = mail->id;
    std::erase(G::mailIdTypes, mail);
    G::mailIdTypesMap.erase(id);
    G::mailInfoMap.erase(id);
}
// True if "delete all" has surely removed this letter. The server keeps letters with attachments that the player can
// still take.
bool isDeletedWithAll(const MailIdTypes& mail) {
    if (G::delMailType != -1 && mail.kind != G::delMailType) return false;
    const auto content = G::mailInfoMap.find(mail.id);
    return mail.rewardDone == 1 || (content != G::mailInfoMap.end() && content->second.reward.empty());
}
void delmail_res(const Packet_S2C_DelMailRes& message) {
    for (MailIdTypes* mail : std::vector(G::mailIdTypes)) {
        const bool isGone = message.result == Packet_S2C_DelMailRes::One   ? mail->id == message.mailId
                            : message.result == Packet_S2C_DelMailRes::All ? isDeletedWithAll(*mail)
                                                                           : false;
        if (isGone) forgetMail(mail);
    }
}

// Stores that the player has claimed the letter's reward, even if he has closed the mail box meanwhile.
void reward_reply(const Packet_S2C_GetRewardReply& message) {
    if (message.result != 1) return;
    if (const auto content = G::mailInfoMap.find(message.mailId); content != G::mailInfoMap.end())
        content->second.get_state = 1;
    if (const auto entry = G::mailIdTypesMap.find(message.mailId); entry != G::mailIdTypesMap.end())
        entry->second.rewardDone = 1;
}

const Handlers NAMELESS{
    take<new_mail>(S_2_C_NEW_MAIL),
    unmarked(keep<&G::mailInfo, mail_info>(S_2_C_MAIL_INFO)),
    mark(S_2_C_MAIL_END),
    take<delmail_res>(S_2_C_DELMAIL_RES),
    take<maillist_id>(S_2_C_MAILLIST_ID),
    keep<&G::s_mailRewardReply, reward_reply>(S_2_C_GET_REWARD_REPLY),
};
const Until NAMELESS(EachLogin, G::mailIdTypes, G::mailIdTypesMap, G::mailInfoMap, G::mailInfo);
const Until NAMELESS(AnotherRole, G::isHasNewMail);

}  // namespace
