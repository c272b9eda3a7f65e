// Tests messages about the player's letters.

#include "state/mail.h"

#include "support/PlayerTest.h"

using namespace Protocol;
namespace G = GlobelValue;

namespace {

// Every test starts with four letters of the kinds 0, 1, 1 and 2, of which only letter 3 has its
// last byte set. The list comes without texts; content() sends the text of a single letter, whose
// fields are wrapped in one counted block.
struct Mail : ServerTest {
    Mail() {
        arrives(R"(
            function list(...)
                send(S_2_C_MAILLIST_ID, rows(u8, { ... }, function(mail) return u64(mail[1]), u32(0), u8(mail[2]), u8(0), u8(mail[3] or 0) end))
            end
            function content(id, words, reward)
                local mail = u64(id) .. counted("Wu Chen") .. u8(0) .. u8(0) .. u8(1) .. counted("Title") .. counted(words)
                    .. counted(reward or "") .. u32(12) .. u8(2) .. u32(3661)
                send(S_2_C_MAIL_INFO, counted(mail))
            end
            list({ 1, 0 }, { 2, 1 }, { 3, 1, 1 }, { 4, 2 }))");
    }
    std::vector<uint64_t> ids() {
        std::vector<uint64_t> all;
        for (const MailIdTypes* mail : G::mailIdTypes) all.push_back(mail->id);
        // The list and the map must describe the same letters, so every call of ids() also checks
        // that their sizes agree.
        EXPECT_EQ(all.size(), G::mailIdTypesMap.size());
        return all;
    }
    using Ids = std::vector<uint64_t>;
};

TEST_F(Mail, NewLettersAreListedFirst) {
    arrives("content(2, 'Rain')");
    arrives("list({ 2, 1 }, { 5, 0 })");
    arrives("send(S_2_C_NEW_MAIL, u64(9), u8(2))");
    arrives("send(S_2_C_NEW_MAIL, u64(9), u8(2))");
    // The new list drops the letters 1, 3 and 4. Letter 9 is put in front and appears once
    // although it was reported twice.
    EXPECT_EQ(ids(), (Ids{9, 2, 5}));
    EXPECT_EQ(G::mailIdTypesMap[9].kind, MailInfo::Battle);
    EXPECT_TRUE(G::isHasNewMail);
    // The text of letter 2 arrived before the new list and must survive it; at() throws if it is
    // gone.
    EXPECT_EQ(G::mailInfoMap.at(2).season, 2);
    EXPECT_EQ(G::mailInfoMap.at(2).sendTime, 3661u);
}

TEST_F(Mail, TagsAreRemovedFromTheTextOfALetterFromTheServer) {
    const struct {
        const char *sent, *shown;
        std::vector<std::string> links;
    } cases[] = {
        {"Found &$6x3x5&$ here", "Found Dragon halberd*5 here", {}},
        {"<font color='#ff0000'>See</font> <a href='event:6,ab'>it</a>, <a href='event:5,Zhao'>him</a> and <a "
         "href='event:6,ab'>it</a>",
         "See it, him and it",
         {"event:6,ab", "event:5,Zhao"}},
        {"3 < 5 & it rains", "3 < 5 & it rains", {}},
        {"Half &$6x3", "Half &$6x3", {}},
        {"Odd &$6&$", "Odd &$6&$", {}},
    };
    for (const auto& [sent, shown, links] : cases) {
        // Lua's long brackets let the quotes in the text pass through without escapes.
        arrives("content(2, [[" + std::string(sent) + "]])");
        EXPECT_EQ(G::mailInfoMap.at(2).content, shown);
        EXPECT_EQ(G::mailInfoMap.at(2).links, links) << sent;
    }
}

TEST_F(Mail, OnlyLettersThatTheServerHasDeletedDisappear) {
    arrives("content(1, 'a') content(2, 'b', '{}')");
    // Result 2 deletes nothing, and neither does a successful answer for the unknown letter 77.
    arrives("send(S_2_C_DELMAIL_RES, u8(2), u64(1))");
    arrives("send(S_2_C_DELMAIL_RES, u8(0), u64(77))");
    EXPECT_EQ(ids(), (Ids{1, 2, 3, 4}));
    arrives("send(S_2_C_DELMAIL_RES, u8(0), u64(4))");
    EXPECT_EQ(ids(), (Ids{1, 2, 3}));

    // Deletes all letters that have no reward left: first those of one type, then those of all types.
    G::delMailType = MailInfo::System;
    arrives("send(S_2_C_DELMAIL_RES, u8(1), u64(0))");
    // Letters 2 and 3 are both of this type, but letter 2 still has a reward, so only letter 3
    // goes.
    EXPECT_EQ(ids(), (Ids{1, 2}));
    G::delMailType = -1;
    arrives("send(S_2_C_DELMAIL_RES, u8(1), u64(0))");
    EXPECT_EQ(ids(), (Ids{2}));
    // The text of letter 1 must disappear along with its entry in the list.
    EXPECT_EQ(G::mailInfoMap.size(), 1u);
}

}  // namespace
