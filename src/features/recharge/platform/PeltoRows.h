// A list in the edition for the Pelto platform. All rows have the same height.
#pragma once
#include "ui/CCDialogViewUiExt.h"

inline constexpr ccColor3B PeltoHeading{255, 255, 99};

class PeltoRows : public CCDialogViewUiExt {
public:
    struct Shape {
        CCRect window;  // the visible part, in points of the 800×480 layout
        const char* rowPicture;
        float pitch = 70;
    };
    using Fill = std::function<void(PeltoRows& list, CCSprite* row, size_t index)>;

    PeltoRows(const Shape& shape, size_t count, Fill fill, Callback<int> pressed);
    // Creates a list in place of `former`, which may be null.
    static PeltoRows* replace(PeltoRows* former, CCNode* panel, const Shape& shape, size_t count, Fill fill,
                              Callback<int> pressed = nullptr);
    CCMenuItem* addButton(CCSprite* row, size_t index, CCMenuItem* button, float x);

private:
    CCSize OnInit() override;
    void OnClick(int index) override { m_pressed(index); }

    const Shape m_shape;
    const size_t m_count;
    const Fill m_fill;
    const Callback<int> m_pressed;
};
