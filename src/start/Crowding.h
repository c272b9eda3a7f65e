// Finds texts that can't be read well, for example because they overlap or don't fit on their button. The command
// `crowded` of `./play --do` prints them. A test can check it like this:
//
//     EXPECT_EQ(crowdedTexts(), "");
#pragma once
#include <string>

// Returns a line for each fault in the topmost layer that takes touches and has texts. Without such a layer, it checks
// the whole scene. Positions are points of the 800×480 layout.
std::string crowdedTexts();
