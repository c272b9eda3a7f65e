// Finds texts that can't be read well, for example because they overlap or don't fit on their button. The command
// `crowded` of `./play --do` prints them. A test can check it like this:
//
//     EXPECT_EQ(crowdedTexts(), "");
#pragma once
#include <string>

// Returns a line for each fault: a text of the topmost dialog leaves its button, its background, its list or the
// screen, overlaps another text, or lies under a picture. Without a dialog it checks the whole scene. Positions are
// points of the 800×480 layout.
std::string crowdedTexts();
