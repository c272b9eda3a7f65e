// A chat text or a report with links that can be tapped.
//
//     add(row, CCDataTools::getChatSprite(runs, 18, {this, &WarFightReportInfoPanel::onHrefClick}, 630, 3), {8, 30});
#pragma once
#include <string>
#include <vector>

#include "config/ChatCont.h"
#include "engine/Callback.h"
#include "engine/CCNode.h"

// Called when the player taps a link. Passes its address, like "event:21,7,1", to the callback `tapped`.
struct hrefDispatcher {
    std::string link;
    Callback<const std::string&> tapped;
    void operator()(CCObject*) const { tapped(link); }
};

namespace CCDataTools {
// Breaks the text into rows of at most `width`, and indents all rows but the first by `indent`. Parts without a colour
// of their own get `color`.
CCNode* getChatSprite(const std::vector<ChatCont>& runs, float fontSize, const Callback<const std::string&>& tapped,
                      float width, float lineGap, ccColor3B color = {255, 255, 255}, float indent = 0);
}  // namespace CCDataTools
