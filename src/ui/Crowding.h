// Finds the texts that cannot be read well, so that nobody has to look for them by eye. `crowded` of `./play --do`
// prints the list; on a stage it is
//
//     EXPECT_EQ(crowdedTexts(), "");
#pragma once
#include <string>

// A line for each text of the topmost dialog that leaves its button, its plate or the screen, or lies on another text
// or under a picture. Without a dialog the whole scene is looked at. Places are on the design screen.
std::string crowdedTexts();
