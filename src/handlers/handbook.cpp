/*
 * Keeps the handbook's data on generals: how they are used, and how players rate them. Usage info
 * arrives in pages that are merged into one sorted list, and the message's flag is raised only
 * after the last page. A rating that the player adds changes the list of ratings on screen only if
 * that list still belongs to the same general. Both lists are sorted again after each change.
 */
#include "state/handbook.h"

#include "net/Handlers.h"

using namespace Protocol;

static void general_used_info(const Packet_S2C_GeneralUsedInfo& part) {
    auto& all = G::s_allGeneralUsedInfo;
    for (const GeneralUsedInfo& general : part.generals) {
        const auto known = std::ranges::find(all, general.generalId, &GeneralUsedInfo::generalId);
        // A general who is already listed is overwritten, so a page that arrives twice adds no
        // duplicates.
        if (known != all.end())
            *known = general;
        else
            all.push_back(general);
    }
    // The sort is stable, so generals who compare as equal keep their order from page to page.
    std::stable_sort(all.begin(), all.end(), G::generalCmpExt);
    // A `pageMark` of -1 ends the series. The table entry is `unmarked` so that earlier pages
    // don't announce a list that is still incomplete.
    if (part.pageMark == -1) G::s2c_msg[S_2_C_GENERAL_USED_INFO] = true;
}
static void general_user_num(const Packet_S2C_GeneralUserNum& message) {
    // A count of 0 is stored as 1, so readers find at least one user after this message.
    G::s_generalUserNum.userNum = message.userNum ? message.userNum : 1;
}

static void sortEvaluations() {
    auto& tags = G::s_generalEvaluateInfo.tags;
    std::stable_sort(tags.begin(), tags.end(), G::generalEvaluateCmp);
}
static void general_evaluate_info(const Packet_S2C_GeneralEvaluateInfo&) { sortEvaluations(); }
// The reply may arrive late. By then, `s_generalEvaluateInfo` may have the ratings of another general.
static void general_evaluate_add(const Packet_S2C_GeneralEvaluateAdd& message) {
    // Recorded before the check below, because the general has been rated even if the handbook now
    // shows another one.
    G::s_generalEvaluate.generalIds.push_back(message.generalId);
    if (message.generalId != G::s_generalInHandBook) return;
    auto& tags = G::s_generalEvaluateInfo.tags;
    const auto given = std::ranges::find(tags, message.evaluateId, &GeneralEvaluateInfo::evaluateId);
    // A rating with a count of 4 goes to 5. One that nobody has given yet starts at 1.
    if (given != tags.end())
        ++given->count;
    else
        tags.push_back({message.evaluateId, 1});
    sortEvaluations();
}

static const Handlers NAMELESS{
    keep<&G::s_epiphanyMaterialExchange>(S_2_C_EPIPHANY_MATERIAL_EXCHANGE),
    unmarked(keep<&G::s_generalUsedInfo, general_used_info>(S_2_C_GENERAL_USED_INFO)),
    keep<&G::s_generalEvaluateAdd, general_evaluate_add>(S_2_C_GENERAL_EVALUATE_ADD),
    keep<&G::s_generalEvaluateInfo, general_evaluate_info>(S_2_C_GENERAL_EVALUATE_INFO),
    keep<&G::s_generalEvaluate>(S_2_C_GENERAL_EVALUATE),
    take<general_user_num>(S_2_C_GENERAL_USER_NUM),
    mark(S_2_C_GENERAL_USER_NUM + 1, S_2_C_GENERAL_EVALUATE_LAST),
};

static const Until NAMELESS(AnotherRole, G::s_allGeneralUsedInfo, G::s_generalInHandBook);
