// The scrolling list of a team's members, one of whom is selected.
#pragma once
#include "features/team_battle/TeamMembers.h"
#include "ui/CCDialogViewUiExt.h"

class CCMultiBattleTeamInfoView : public CCDialogViewUiExt {
public:
    using Selected = std::function<void(const TeamBattle::Member&)>;
    static constexpr CCSize Size{500, 225};
    // Selects `wanted`, or the first member if `wanted` isn't in the list. When the list is removed, it stores in
    // `scrolled` how far it was scrolled down.
    CCMultiBattleTeamInfoView(TeamBattle::Members members, const TeamBattle::Member& wanted, Selected selected,
                              float& scrolled)
        : m_members(std::move(members)), m_wanted(wanted), m_selected(std::move(selected)), m_scrolled(scrolled) {}

    // Returns the content offset of a list with this many members that is scrolled down by `scrolled`.
    static CCPoint offsetOf(size_t members, float scrolled) {
        const float top = std::min(0.f, Size.height - heightOf(members));
        return {0, std::clamp(top + scrolled, top, 0.f)};
    }

private:
    static float heightOf(size_t members) { return 28 * float(members); }
    CCSize OnInit() override;
    void onExit() override;
    void OnClick(int tag) override;

    const TeamBattle::Members m_members;
    const TeamBattle::Member m_wanted;
    const Selected m_selected;
    float& m_scrolled;
    std::vector<CCSprite*> m_rowSprites;
};
