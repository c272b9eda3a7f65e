// What the message boxes have in common: a framed panel with a title and buttons, which takes every touch that comes
// after its own buttons. Whatever fills a box answers the box, so that it is opened in one line:
//
//     addToScene(make<CCOKDialog>(this, true)->costNotice(20), 100);
#pragma once
#include "ui/Widgets.h"

// Who hears what the player answers: a function object, or one of the interfaces below. Nobody is called once he has
// gone.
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
    bool isCovered() const;  // by another box

    int m_priority;
};
