/*
 * Shows rich text with links, a letter to write, countdowns, a label that talks and a number that
 * rolls. The page listens to two of them: when the clock runs out it's started again, and when the
 * letter changes its length is printed. Links reach the page through a handler that is registered
 * under a word. The scene is loaded first because the other steps look up their nodes in it.
 */
#include "Extensions/ZQCursorTextField.h"
#include "Extensions/ZQEditBox.h"
#include "Extensions/ZQLabelTimer.h"
#include "Extensions/ZQNumberBMFont.h"
#include "Extensions/ZQTalkLabelTTF.h"
#include "Extensions/ZQTextBuilder.h"
#include "Extensions/ZQTextLink.h"
#include "Framework/SceneOwner.h"
#include "tools/gallery/page.h"

using namespace engine;

namespace {

constexpr int kLink = 0x2F6FB0, kRed = 0xC0392B, kGreen = 0x2E7D5B;
// A limit in bytes. A character that takes several bytes uses up more of it.
constexpr int kLongestLetter = 60;

class TextsPage : public SceneOwner<Page>, public ILabelTimerListener, public ZQCursorTextFieldDelegate {
public:
    static TextsPage* create() { return make<TextsPage>(); }

    bool init() override
    {
        if (!loadScene("publish/gallery/texts.ccbi"))
            return false;
        addRichText();
        addLetter();
        startCountdowns();
        onTalk();
        bind({ { "btn_talk", &TextsPage::onTalk }, { "btn_roll", &TextsPage::onRoll } });
        return true;
    }

private:
    void addRichText()
    {
        // A new kind of link, which shows a text in the gallery.
        ZQTextLink::add("say", [page = WeakRef<TextsPage>(this)](const std::string& words) {
            // A link may be followed after the page is gone. The weak reference is then empty, and
            // nothing happens.
            if (page)
                page->scene()->setLableTTF("answer", words);
        });
        // The pieces are joined in the order in which they are added. In a link, the word before
        // the colon selects the handler and the rest is passed to it, so a touch on the first one
        // shows "The swordsman waves."
        ZQTextBuilder text;
        text.AppendString("[World] ", 0xF67B31);
        text.AppendString("剑侠客", kLink, "say:The swordsman waves.");
        text.AppendIcon("7", 4);
        text.AppendString(": 今天的副本太难了,有没有人愿意一起去? ", kInk);
        text.AppendString("Bring ", kInk);
        text.AppendString("Thunder Swords", kRed);
        text.AppendString(" and a good deal of courage; we start at the ", kInk);
        text.AppendString("Gate of the Nine Winds, where the river turns north", kLink, "say:A long way from here.");
        text.AppendString(".", kInk);
        text.AppendNewLine();
        text.AppendIcon("t_nvzhujue.png", 0);
        text.AppendString(" Lina has won ", kInk);
        text.AppendString("3 boxes", kGreen, "say:Nobody knows what's inside.");
        text.AppendString("!", kInk);
        scene()->FindNodeByName("rich_place")->addChild(ZQText::Create(text.GetText(), 572, 24, kInk));
    }

    void addLetter()
    {
        // m_letter is set before the page becomes its delegate, because onInputText reads it.
        m_letter = ZQCursorTextField::textFieldWithPlaceHolder("Tap here and write.", "", 22, { 236, 188 });
        m_letter->setAnchorPoint({ 0, 1 });
        m_letter->setTextColor(Color::fromArgb(kInk));
        m_letter->setMaxBytes(kLongestLetter);
        m_letter->setInputDelegate(this);
        scene()->FindNodeByName("letter_place")->addChild(m_letter);
        scene()->with<ZQEditBox>("subject", [](ZQEditBox& box) {
            box.setFontColor(Color::fromArgb(kInk));
            box.setMaxLength(12);
        });
        // Called by hand so that the count is there before anyone types.
        onInputText();
    }
    void onInputStart() override { }
    void onInputOver() override { }
    void onInputText() override
    {
        scene()->setLableTTF("count", format("%d / %d", m_letter->getInputLen(), kLongestLetter));
    }

    void startCountdowns()
    {
        scene()->with<ZQLabelTimer>("clock", [this](ZQLabelTimer& clock) {
            clock.setListener(this);
            clock.setCountDown(10);
        });
        // 5025 seconds are 1 hour, 23 minutes and 45 seconds. Both timers get the same time, which
        // makes their styles easy to compare.
        for (auto [name, type] : { std::pair { "words", kTimerWords }, { "seconds", kTimerSeconds } }) {
            scene()->with<ZQLabelTimer>(name, [type = type](ZQLabelTimer& timer) { timer.setType(type); });
            scene()->setLabelTimerCnt(name, 5025);
        }
    }
    // Starts the clock again, so it runs in a loop. The argument isn't needed, since the clock is
    // the one timer that has this page as its listener.
    void onTimeOver(int) override { scene()->setLabelTimerCnt("clock", 10); }

    // Sets the whole text again before it starts, so the button replays the talk from the
    // beginning. Each <S> part carries its own colour in <C>.
    void onTalk()
    {
        scene()->setLableTalk("talk", true,
            "<S><C>0xFFFDE1</C>They say that in the old temple </S><S><C>0xEDB755</C>a lantern</S>"
            "<S><C>0xFFFDE1</C> burns that nobody ever lit. 你敢去看看吗?</S>",
            false, -1);
        scene()->startTalkLabel("talk", 20);
    }

    void onRoll()
    {
        // Adds to the value that the label itself reports, so the page keeps no score of its own.
        scene()->with<ZQNumberBMFont>(
            "score", [](ZQNumberBMFont& score) { score.setValue(score.getValue() + 5000, 1); });
    }

    ZQCursorTextField* m_letter = nullptr; // owned by its parent node
};

}

Page* textsPage()
{
    return TextsPage::create();
}
