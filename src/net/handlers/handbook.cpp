/*
 * Collects the handbook's data: which generals are used, how many players use one, and how they
 * are evaluated. Usage comes in pages that are merged into one sorted list, and waiting code is
 * told after the last page. A new evaluation changes the counts only if they belong to the general
 * on show.
 */
#include "state/handbook.h"

#include "app/AnotherRole.h"
#include "net/Handlers.h"

using namespace Protocol;

static void general_used_info(const Packet_S2C_GeneralUsedInfo& part) {
    GlobelValue::s_generalUsedInfo = part;
    auto& all = GlobelValue::s_allGeneralUsedInfo;
    for (const GeneralUsedInfo& general : part.generals) {
        // A general who appears again is updated in place, so pages may repeat or be requested
        // again without making duplicates.
        const auto known = std::ranges::find(all, general.generalId, &GeneralUsedInfo::generalId);
        if (known != all.end())
            *known = general;
        else
            all.push_back(general);
    }
    std::stable_sort(all.begin(), all.end(), GlobelValue::generalCmpExt);
    // Set by hand, because the mark must wait for the page with -1. Earlier pages are merged
    // silently.
    if (part.pageMark == -1) GlobelValue::s2c_msg[S_2_C_GENERAL_USED_INFO] = true;
}
static void general_user_num(const Packet_S2C_GeneralUserNum& message) {
    // A count of 0 is stored as 1, so readers never get 0 from this message.
    GlobelValue::s_generalUserNum.userNum = message.userNum ? message.userNum : 1;
}

static void sortEvaluations() {
    auto& tags = GlobelValue::s_generalEvaluateInfo.tags;
    std::stable_sort(tags.begin(), tags.end(), GlobelValue::generalEvaluateCmp);
}
static void general_evaluate_info(const Packet_S2C_GeneralEvaluateInfo& message) {
    GlobelValue::s_generalEvaluateInfo = message;
    sortEvaluations();
}
// It may come late, when the counts are another general's.
static void general_evaluate_add(const Packet_S2C_GeneralEvaluateAdd& message) {
    GlobelValue::s_generalEvaluateAdd = message;
    // Recorded before the check below, since the player has evaluated this general whichever one
    // is on show.
    GlobelValue::s_generalEvaluate.generalIds.push_back(message.generalId);
    if (message.generalId != GlobelValue::s_generalInHandBook) return;
    auto& tags = GlobelValue::s_generalEvaluateInfo.tags;
    // A tag with a count of 4 goes to 5, and a tag that nobody has given yet starts at 1. Both can
    // change the order, so the tags are sorted again.
    const auto given = std::ranges::find(tags, message.evaluateId, &GeneralEvaluateInfo::evaluateId);
    if (given != tags.end())
        ++given->count;
    else
        tags.push_back({message.evaluateId, 1});
    sortEvaluations();
}

static const Handlers handbook{
    keep<&GlobelValue::s_epiphanyMaterialExchange>(S_2_C_EPIPHANY_MATERIAL_EXCHANGE),
    unmarked(take<general_used_info>(S_2_C_GENERAL_USED_INFO)),
    take<general_evaluate_add>(S_2_C_GENERAL_EVALUATE_ADD),
    take<general_evaluate_info>(S_2_C_GENERAL_EVALUATE_INFO),
    keep<&GlobelValue::s_generalEvaluate>(S_2_C_GENERAL_EVALUATE),
    take<general_user_num>(S_2_C_GENERAL_USER_NUM),
    mark(S_2_C_GENERAL_USER_NUM + 1, S_2_C_GENERAL_EVALUATE_LAST),
};

static const AnotherRole forgetHandbook{[] {
    forget(GlobelValue::s_allGeneralUsedInfo, GlobelValue::s_generalEvaluate, GlobelValue::s_generalEvaluateInfo,
           GlobelValue::s_generalInHandBook);
}};
