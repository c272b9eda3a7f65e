// A chat text or a report with links that can be tapped.
//
//     add(row, CCDataTools::getChatSprite(runs, 18, {this, &CReports::onHrefClick}, 630, 3), {8, 30});
#pragma once
#include <string>
#include <vector>

#include "config/ChatCont.h"
#include "engine/Callback.h"
#include "engine/CCNode.h"

// What a tapped link does: it tells its text to whoever laid it out.
struct hrefDispatcher {
    std::string link;
    Callback<const std::string&> tapped;
    void operator()(CCObject*) const { tapped(link); }
};

namespace CCDataTools {
// In rows no wider than `width`, all but the first indented; `color` is that of runs without their own.
CCNode* getChatSprite(const std::vector<ChatCont>& runs, float fontSize, const Callback<const std::string&>& tapped,
                      float width, float lineGap, ccColor3B color = {255, 255, 255}, float indent = 0);
}  // namespace CCDataTools
