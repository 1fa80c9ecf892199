// The developers' page that shows texts with pictures in their lines, also one that is typed there.
#include "engine/core/template.h"
#include "game/core/developer_page.h"
#include "game/ui/text/new_emoji_text.h"

namespace {
class TextsPage : public Component {
public:
    void onCreated() override {
        for (int number : NewEmojiText::icons()) All->text += NewEmojiText::iconTag(number);
    }
    void say(const std::string& typed) {
        for (Ref<Label> label : {Ref<Label>(Tags), Names, Signs}) label->text = typed;
    }
    void Close() { object()->destroy(); }
    DESCRIBE(TextsPage, fields(Tags, All, Names, Signs), calls(Close))

private:
    Ref<NewEmojiText> Tags, All;
    Ref<Label> Names, Signs;
};

const DeveloperPage page("Texts",
                         [](const std::string&) {
                             return "Texts with pictures in their lines: <t=1,5> <t=2,1> <t=3,1> <t=4,word,ff0000>, "
                                    "[love], [#heart]\n";
                         },
                         {{"Show texts", [](const std::string& typed) {
                               Object::find("Developer")->hide();
                               ObjectRef made = makeFrom("Texts");
                               made->surviveScenes();
                               if (!typed.empty()) made->get<TextsPage>()->say(typed);
                           }}});
}
