// The base class of the message boxes: a panel with a title and buttons. Functions that add texts return the box, so
// one line can open it:
//
//     addToScene(make<CCOKDialog>(this, true)->costNotice(20), 100);
#pragma once
#include "ui/Widgets.h"

// The callback for the player's answer: a function object, or an object with an interface like `OnOk`
// (ui/CCOKDialog.h).
template <class Listener, auto Method, class... Values>
struct Answer : Callback<Values...> {
    using Callback<Values...>::Callback;
    Answer(Listener* listener)
        : Callback<Values...>([to = Weak<Listener>(listener)](Values... values) {
              if (to) (to.get()->*Method)(values...);
          }) {}
};

class BoxLayer : public CCLayer, public Widgets {
public:
    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(CCTouch*) override { return true; }

protected:
    BoxLayer(const std::string& title, int priority, int buttonPriority);
    // The box closes once `pressed` has run.
    void addAnswer(int tag, const std::string& caption, CCPoint at, Callback<> pressed);

    CCLabel* m_title;
    CCMenu* m_buttons;

private:
    friend class BoxMenu;
    bool isCovered() const;  // true if another box lies above this one

    int m_priority;
};
