/*
 * Checks the steps of a story one kind at a time: speeches, buttons, questions, conditions,
 * searches, props, titles, music and sounds. Most tests build a short story, tell it and tap
 * through it, with a last speech such as "Done" as the sign that the story got there. Speeches
 * named "Passed over" stand where a wrong jump or a wrong answer would lead. Jumps name a position
 * in the list, counted from 0. A few tests work directly on the animated entity or the label
 * button instead.
 */
#include "Base/AudioManager.h"
#include "Battle/render/effects/ShaderSprite.h"
#include "Extensions/AniLabelButton.h"
#include "Extensions/ButtonFile.h"
#include "ModelManager/affection/EmotionManager.h"
#include "story/StoryHead.h"
#include "tests/story/story_test.h"
#include "tests/support/void_audio.h"

#include "engine/audio/audio.h"
#include "engine/input/input.h"
#include "engine/ui/button.h"

using namespace engine;

TEST_F(StoryTest, EachWayLeadsFromItsEdgeAndBack)
{
    const Point stay { 100, 200 }, whole { 1, 1 };
    const struct {
        STORY_ANI_TYPE way;
        // The way in begins at the first point and the way out ends at the second. They differ for
        // left and right: an entity comes from -320 but leaves to -448. The scale holds at both of
        // these ends.
        Point from, to, scale;
    } cases[] = { { STORY_ANI_NONE, stay, stay, whole }, { STORY_ANI_FADE, stay, stay, whole },
        { STORY_ANI_MOVELEFT, { -320, 200 }, { -448, 200 }, whole },
        { STORY_ANI_MOVERIGHT, { 960, 200 }, { 1088, 200 }, whole },
        { STORY_ANI_MOVEUP, { 100, 1440 }, { 100, 1440 }, whole },
        { STORY_ANI_MOVEDOWN, { 100, -480 }, { 100, -480 }, whole }, { STORY_ANI_SCALE, stay, stay, { 0, 0 } },
        { STORY_ANI_SCALEY, stay, stay, { 1, 0 } }, { STORY_ANI_SCALEX, stay, stay, { 0, 1 } } };
    auto* entity = StoryAniEntity::create();
    game->TopView()->addChild(entity);
    auto looks = [&] { return std::pair(entity->getPosition(), Point { entity->getScaleX(), entity->getScaleY() }); };
    for (auto& [way, from, to, scale] : cases) {
        // The entity is used again for each way, so the hidden state and the scale that the
        // previous way left behind must be undone here.
        entity->setAniParam({ way, way }, stay);
        entity->startAniIn();
        EXPECT_EQ(looks(), std::pair(from, scale)) << way;
        // Three steps of 0.06 make 0.18 seconds, which has to be enough for the whole way.
        step(0.06, 3);
        EXPECT_EQ(looks(), std::pair(stay, whole)) << way;
        entity->startAniOut();
        // On the way out the entity still counts as shown; it is hidden only when the way has
        // ended.
        EXPECT_EQ(entity->state(), StoryAniEntity::ANI_STATE_SHOWN) << way;
        step(0.06, 3);
        EXPECT_EQ(looks(), std::pair(to, scale)) << way;
        EXPECT_EQ(entity->state(), StoryAniEntity::ANI_STATE_HIDDEN) << way;
    }
}

TEST_F(StoryTest, ASpeechWaitsForATapOrItsTime)
{
    // The body of the second speech is put into a step with a duration of 2. So it passes without
    // a tap: it still stands after 1.5 seconds, and the third follows within another one.
    tell({ say("One"), { say("Two").body, 2 }, say("Three") });
    PLAY("tap 320,600; wait 1; expect speech One"); // too early: the speech is still appearing
    PLAY("tap 320,600; expect speech Two; wait 1.5; expect speech Two; within 1 expect speech Three");
}

TEST_F(StoryTest, ASpeakerKeepsWhatTheNextRecordLeavesOpen)
{
    // The second record names no mood and its title is emptied below. The speaker must then lose
    // the mood but keep the name, while the scale of 150 percent from the first record stays.
    auto first = aster("happy"), second = aster(), unknown = aster("happy");
    // The fading belongs to the first record. The next speech has the same speaker, so the icon
    // must be fully opaque there.
    first.ani.outType = STORY_ANI_FADE;
    first.iconScale = 150;
    first.tip.x = first.tip.y = 33;
    second.title.text = "";
    second.toward = 1;
    // A general that isn't known must take away icon and name, rather than leave those of the
    // speaker before.
    unknown.generalId = 4711;
    tell({ say("One", first), say("Two", second), say("Three", unknown) });
    PLAY("until member mood");
    EXPECT_EQ(shown("mood")->getParent()->getParent()->getPosition(), (Point { 211, 316 }));
    PLAY("read to Two; wait 1; expect speaker Aster; not until member mood");
    auto* icon = as<Sprite>(shown("icon"));
    EXPECT_EQ(std::tuple(icon->getScale(), icon->isFlipX(), icon->getOpacity()), std::tuple(1.5f, true, 255));
    PLAY("read to Three; not until member icon; not until member speaker; read");
}

TEST_F(StoryTest, TheGiftOfTheDayIsNamedWhereTheRecordAsks)
{
    // The copy is made before the flag is set, so only the first box has its wildcard replaced.
    // Both places in it must get the gift's name, while the second box shows the placeholder as it
    // is written.
    auto wish = box("%todayitem%, or %todayitem%"), plain = wish;
    wish.wildcard = 1;
    auto* affection = EmotionManager::Instance();
    // The gift depends on the current general, so one must be chosen before the story is told and
    // the name is fetched.
    affection->setcurGeneralID(95);
    tell({ { STORY_TALK_PARAM { {}, wish } }, { STORY_TALK_PARAM { {}, plain } } });
    auto gift = *affection->getCurGenTodayGiftName();
    PLAY("expect speech %s, or %s; read to todayitem", gift, gift);
}

TEST_F(StoryTest, ABoxThatStaysDoesNotCoverWhatFollows)
{
    auto staying = box("Ring!");
    staying.stay = 1;
    // The staying box is followed by a button without a text of its own and by one with a text.
    // Both must be visible and react to a tap.
    for (auto* text : { "", "Go on" }) {
        tell({ { STORY_TALK_PARAM { aster("happy"), staying } }, { button(text) } });
        PLAY("wait 1; tap 320,200; until member ring; tap 320,576; within 1 until view Home");
    }
}

TEST_F(StoryTest, EachButtonHasItsOwnTextAndAction)
{
    // The first button jumps over position 1 to the second button, and that one jumps over
    // position 3 to "Done". As the second has no text, the speech box must disappear in between.
    tell({ { button("Ring", to(2)) }, say("Passed over"), { button("", to(4)) }, say("Passed over"), say("Done") });
    PLAY("expect speech Ring; tap 320,200; wait 1; tap 320,576; until gone speech; wait 1; tap 320,576");
    PLAY("expect speech Done");
}

TEST_F(StoryTest, ALabelButtonTakesWhatItsFileHas)
{
    int presses = 0;
    auto count = [&] { ++presses; };
    // Without a parent no button is made, and the result is null.
    EXPECT_FALSE(AniLabelButton::bindBtnCallBack(kWideButton.path, nullptr, "Go", count));
    auto* go = AniLabelButton::bindBtnCallBack(kWideButton.path, game->TopView(), "Go now", count);
    go->setPosition(100, 400);
    game->TopView()->addChild(go);
    auto* look = go->getButton()->getBackground();
    // A picture that doesn't exist must leave the background as it is; the one after it exists and
    // replaces it.
    go->setBtnIcon("publish/nowhere.png");
    EXPECT_EQ(go->getButton()->getBackground(), look);
    go->setBtnIcon("publish/story/speck.png");
    EXPECT_NE(go->getButton()->getBackground(), look);
    PLAY("until text Go now; tap 290,465"); // inside the button, whose lower left corner is at 100,400
    EXPECT_EQ(presses, 1);

    // Loading another file into the same object drops the old label and the old button. This file
    // has no label, so setLabel must do nothing, and a tap no longer reaches the callback.
    ASSERT_TRUE(go->initWithFile("publish/story/bg/bell.ccbi"));
    go->setLabel("It has no label");
    PLAY("not until text Go now; tap 100,400");
    EXPECT_EQ(presses, 1);
}

TEST_F(StoryTest, OneQuestionMayFollowAnother)
{
    // "Hot" leads to position 3, the end, and "Cold" to the speech that should be passed over. The
    // second question has fewer lines, so a tap where the first one had an answer must hit
    // nothing.
    tell({ { options({ { "Tea", {} }, { "Soup", {} }, { "Stew", {} } }) },
        { options({ { "Hot", to(3) }, { "Cold", to(2) } }) }, say("Passed over"), say("Done") });
    PLAY("tap \"Soup\"; until text Hot; not until text Soup");
    PLAY("tap 320,580; not until gone \"Hot\""); // the first question had an answer there
    PLAY("tap 320,412; expect speech Done"); // this is the answer "Hot"
}

TEST_F(StoryTest, LinesStandByTheirSlots)
{
    auto question = options({ { "Top", {} }, { "None", {} }, { "Middle", {} } });
    question.spacing = 20;
    // The slots are 2, 3 and 1, so the order of the lines differs from that of the items. The line
    // in slot 3 must not appear.
    for (auto [index, slot] : { std::pair { 0u, 2 }, { 1u, 3 }, { 2u, 1 } })
        question.items[index].slot = slot, question.items[index].fontSize = 24;
    tell({ { question } });
    PLAY("until text Top; not until text None");
    // A slot is as high as the letters and the spacing together, 24 + 20 = 44. Slot 1 is therefore
    // at 480 - 46 + 44 = 478 and slot 2 at 480 - 46 + 88 = 522.
    for (auto [text, y] : { std::pair { "\"Top\"", 88.f }, { "\"Middle\"", 44.f } })
        EXPECT_EQ(shown(text)->getParent()->toWorldSpaceAR({}), (Point { 320, 480 - 46 + y }));
}

TEST_F(StoryTest, AnAnswerMayComeBeforeTheSpeakerHasArrived)
{
    auto question = options({ { "Quick", {} } });
    question.head = aster("shock");
    question.head.ani.inType = STORY_ANI_MOVELEFT;
    tell({ { question } });
    // The tap is sent before the first step of the story, while the speaker is still on the way
    // in. The answer must be taken and the speaker must not hold up the end.
    Input::tap(shown("\"Quick\"")->getParent());
    step(0);
    step(0.101);
    PLAY("within 2 until view Home");
}

TEST_F(StoryTest, AConditionAsksForTheLastChoice)
{
    // The first item is taken if the condition is met, the second if not: "test" is met by the
    // choice 3 but not by 1, and "other" by -1 but not by 3. A third item changes nothing. With a
    // single item the condition isn't asked, and the story goes on with the next step.
    const std::tuple<const char*, int, size_t, const char*> cases[] = { { "test", 3, 2, "Met" },
        { "test", 1, 2, "Not met" }, { "other", 3, 3, "Not met" }, { "other", -1, 2, "Met" },
        { "test", 3, 1, "Not asked" } };
    for (auto [name, choice, count, said] : cases) {
        STORY_CONDITION_PARAM condition { { { to(3) }, { to(4) } }, name };
        // Shrinking drops the second item, and growing adds an empty third one.
        condition.items.resize(count);
        tell({ { options({ { "This", { STORY_ACTION_CHOICE, choice } } }) }, { condition }, say("Not asked"),
            say("Met"), say("Not met") });
        PLAY("tap \"This\"; expect speech %s", said);
        // The speech is still open here, so the story is closed before the next case tells its
        // own.
        game->ClosePopups();
    }
}

TEST_F(StoryTest, OnlyAStepThatWaitsForTheServerEndsWithItsAnswer)
{
    // An answer that reports a choice leads on at once, so the server's reply finds the next
    // speech open and must not end it. A step that consists of the report alone does wait for the
    // reply.
    tell({ { options({ { "Tell", { STORY_ACTION_SEND_CHAT_CHOICE, 2 } } }) }, say("Read me"),
        act(STORY_ACTION_SEND_CHAT_CHOICE, 1), say("Done") });
    PLAY("tap \"Tell\"; expect speech Read me; until idle");
    EXPECT_TRUE(isLogged("storyid = 9000, option = 2"));
    // This stands for a reply that comes while a speech is waiting for its tap.
    StoryScene::Instance()->setCurStepOver();
    // The server keeps silent from here on, so the reporting step has to stay until the test ends
    // it below.
    PLAY("wait 1; expect speech Read me; server ignore CHAT_STORY; tap 320,200; wait 1; not until text Done");
    StoryScene::Instance()->setCurStepOver();
    PLAY("expect speech Done");
}

TEST_F(StoryTest, OnlyTheFirstTouchOfAPictureCounts)
{
    // The first item has no node in the picture, which is reported and must not spoil the others.
    // The coat shows its mood before the story moves on, and a tap on the book in that time must
    // not change the target from position 2 to 1.
    auto lots = search("lots", { { to(1), "nowhere" }, { to(2), "coat", "dots" }, { to(1), "book" } });
    expectFlaw("nowhere");
    lots.scale = 50;
    tell({ { lots }, say("Passed over"), { search("shelf", { { {}, "key" } }) }, say("Done") });
    PLAY("tap coat; until member mood; tap book; wait 0.5; until member mood; until member key");
    PLAY("not until member coat; not until member mood; tap key; expect speech Done; not until member key");
}

TEST_F(StoryTest, AStepThatCanNeverEndIsSkipped)
{
    // Most of these steps name something that doesn't exist, and the reports about it must not
    // fail the test.
    overlookFlaws();
    auto nameless = button("Press"), missing = nameless;
    nameless.buttonName = "";
    missing.buttonName = "nowhere";
    // With its only line in slot -1, this question shows nothing that could be tapped.
    auto slotless = options({ { "Lost", {} } });
    slotless.items[0].slot = -1;
    tell({ { nameless }, { missing }, { options({}) }, { slotless }, { search("lots", {}) },
        { search("nowhere", { { {}, "coat" } }) }, { search("lamp", { { {}, "lamp" } }) },
        { search("lots", { { {}, "nowhere" } }) }, { prop("nowhere") }, { STORY_DELCCB_PARAM { .ccbId = 7 } },
        { STORY_ARTMSG_PARAM {} }, { STORY_ARTMSG_PARAM { .ccbName = "nowhere" } }, say("Done") });
    // About 3 seconds must be enough for the twelve steps before "Done", so none of them may wait
    // for a tap.
    step(0.101, 30);
    EXPECT_TRUE(shown("\"Done\""));
}

TEST_F(StoryTest, AMoodWithoutItsTimelinesHoldsNobodyUp)
{
    overlookFlaws();
    auto question = options({ { "Yes", to(1) } });
    // This path leads out of the moods' folder to a file without the timelines of a mood. Waiting
    // for the end of such a timeline would keep the story from going on.
    question.head = aster("../choice_bg");
    tell({ { question }, say("Done") });
    PLAY("tap \"Yes\"; expect speech Done");
}

TEST_F(StoryTest, LettersOfAnySizeDoNoHarm)
{
    overlookFlaws();
    // These are the two limits of the 16 bits that a number has in a script, and zero.
    for (int size : { INT16_MIN, 0, INT16_MAX }) {
        auto plain = box("Some words"), rich = box("<S><C>0x612611</C>Some words</S>");
        auto question = options({ { "This", {} } });
        plain.fontSize = rich.fontSize = question.items[0].fontSize = question.spacing = size;
        rich.rich = 1;
        // The duration 0 lets both speeches pass without a tap, so the question must be there
        // after 15 steps, about 1.5 seconds.
        tell({ { STORY_TALK_PARAM { {}, plain }, 0 }, { STORY_TALK_PARAM { {}, rich }, 0 }, { question } });
        step(0.101, 15);
        EXPECT_TRUE(shown("\"This\"")) << size;
        game->ClosePopups();
    }
}

TEST_F(StoryTest, APropStaysUnderItsIdUntilItIsTakenOff)
{
    auto note = prop("note"), lamp = prop("lamp");
    note.talkText = "Dear reader";
    note.wait = lamp.wait = 1;
    lamp.timeline = "flare";
    // The timeline is played before the prop is taken off. The lamp must therefore still be there
    // 1.5 seconds after the tap, and be gone when the third speech shows.
    STORY_DELCCB_PARAM dying { .ccbId = 1, .wait = 1, .timeline = "die" };
    // The lamp comes after the note and replaces it, so the note's text must be gone as soon as
    // the lamp is there.
    tell({ { note }, say("One"), { lamp, 2 }, say("Two"), { dying, 2 }, say("Three") });
    // A prop without a timeline doesn't delay the story.
    PLAY("within 1 expect speech One; expect talkstring Dear reader");
    PLAY("wait 0.5; tap 320,200; until member lamp; not until member talkstring; within 1.5 expect speech Two");
    PLAY("wait 0.5; tap 320,200; wait 1.5; until member lamp; within 1.5 expect speech Three; not until member lamp");
}

TEST_F(StoryTest, AModelFadesWithItsProp)
{
    tell({ { prop("lamp") },
        { STORY_DELCCB_PARAM { .ccbId = 1, .wait = 1, .timeline = "die", .fadeNode = "lamp" }, 2 } });
    // The reference keeps the model alive after the prop is removed, so that its opacity can still
    // be read.
    Ref model = ShaderSprite::create("publish/Card/hero_125.png");
    // The model is added while the story runs, as a sibling of the lamp under the tag 1134. The
    // step that takes the prop off must fade it along with the node named in its record.
    shown("lamp")->getParent()->addChild(model, 0, 1134);
    PLAY("wait 1.5");
    EXPECT_EQ(model->getOpacity(), 0);
}

TEST_F(StoryTest, TitlesShowOneAfterTheOther)
{
    auto title = [](const char* text) { return STORY_ARTMSG_PARAM { {}, "title", "label", text, 50, 50 }; };
    // Each title stands for its duration, 1 and 2 seconds, and must be gone when the next step
    // begins. No taps are needed.
    tell({ { title("Dusk"), 1 }, { title("Dawn"), 2 }, say("Done") });
    PLAY("until text Dusk; within 1.5 until text Dawn; not until text Dusk; expect speech Done; not until text Dawn");
}

TEST_F(StoryTest, MusicFollowsItsSteps)
{
    // The cases build on each other, so their order matters. The music that the fourth case starts
    // must outlast an unload and a muted stop, and ends with the seventh. The eighth asks for the
    // same piece again and gets silence, while another piece plays.
    const struct {
        STORY_MUSIC_PARAM record;
        bool playsAfter;
        const char* why;
    } cases[] = { { { STORY_MUSIC_PRELOAD, "dlbeijing" }, false, "it's only loaded" },
        { { STORY_MUSIC_PLAY, "dlbeijing", 0 }, false, "its id isn't negative" },
        { { STORY_MUSIC_PLAY, "dlbeijing_0" }, false, "its name mutes it" },
        { { STORY_MUSIC_PLAY, "dlbeijing", -1, 1 }, true, "it goes on after the story" },
        { { STORY_MUSIC_UNLOAD, "dlbeijing" }, true, "music is never unloaded" },
        { { STORY_MUSIC_STOP, "dlbeijing_0" }, true, "such a name also mutes a stop" },
        { { STORY_MUSIC_STOP, "", 0 }, false, "a stop needs neither name nor id" },
        { { STORY_MUSIC_PLAY, "dlbeijing", -1, 1 }, false, "the manager believes that it still plays" },
        { { STORY_MUSIC_PLAY, "zhujiemian", -1, 1 }, true, "another piece" } };
    // The first cases expect silence, so music from the home screen has to be stopped before them.
    AudioManager::Instance()->StopMusic(true);
    for (auto& [record, playsAfter, why] : cases) {
        // The empty effect does nothing and must let the story reach the music after it.
        tell({ { STORY_EFFECT_PARAM {} }, { record } });
        PLAY("until view Home");
        EXPECT_EQ(Music::isPlaying(), playsAfter) << why;
    }
}

TEST_F(StoryTest, OnlySomeSoundsArePlayed)
{
    // The first two cases differ only in the id, so it is the id 0 that keeps the sound from being
    // played. The last two have the id -1 but are refused for their names.
    const std::tuple<const char*, int, bool> cases[] = { { "anniu", -1, true }, { "anniu", 0, false },
        { "haha", -1, false }, { "dsv_01", -1, false } };
    for (auto [file, id, isPlayed] : cases) {
        tell({ { STORY_EFFECT_PARAM { STORY_MUSIC_PLAY, id, file } } });
        // The log is looked at right after the telling, because the sound is started with the
        // first step.
        EXPECT_EQ(isLogged(format("path = %s", file)), isPlayed) << file;
        PLAY("until view Home");
    }
}
